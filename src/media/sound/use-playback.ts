import { useAudioPlayer, useAudioPlayerStatus } from "expo-audio";
import { useEffect, useLayoutEffect, useRef, useState } from "react";
import { Toast } from "@/ui/toast";
import { useIsMounted } from "@/ui/use-is-mounted";
import { audioSession } from "./audio-session";

type Release = () => Promise<void>;

/** One player's hold on the "playback" audio mode. If setting this mode fails, the sound plays in the current one. */
function createClaim() {
  let held: Promise<Release | null> | null = null;
  return {
    isHeld: () => held !== null,
    take: () => {
      held ??= audioSession.hold("playback").catch(() => null);
      return held;
    },
    drop: () => {
      const dropped = held;
      held = null;
      void dropped?.then((release) => release?.());
    },
  };
}

/** Returns a player for one sound file. The player is released when the component unmounts. */
export function usePlayback(source: string, options?: { updateInterval: number }) {
  const player = useAudioPlayer(source || null, options);
  const status = useAudioPlayerStatus(player);
  const [claim] = useState(createClaim);
  const [isStarting, setIsStarting] = useState(false);
  const isBusy = useRef(false);
  const hasFailed = useRef(false);
  const isMounted = useIsMounted();

  // Subscribe in a layout effect, because the only event with the error may be sent right after mounting.
  useLayoutEffect(() => {
    const failures = player.addListener("playbackStatusUpdate", ({ error }) => {
      if (!error) return;
      hasFailed.current = true;
      if (claim.isHeld()) Toast.show({ type: "error", text1: "صدا پخش نشد. دوباره تلاش کنید." });
      claim.drop();
    });
    return () => failures.remove();
  }, [player, claim]);

  useEffect(() => {
    if (!status.playing) claim.drop();
  }, [status.playing, claim]);
  useEffect(() => claim.drop, [claim]);

  const start = async () => {
    if (isBusy.current) return;
    isBusy.current = true;
    setIsStarting(true);
    try {
      await claim.take();
      if (!isMounted()) return;
      // A player whose source failed to load tries again only after `replace`.
      if (hasFailed.current) player.replace(source);
      hasFailed.current = false;
      player.play();
    } finally {
      isBusy.current = false;
      setIsStarting(false);
    }
  };
  const rewind = () => {
    // Without the pause, some phones keep playing after `seekTo`.
    player.pause();
    void player.seekTo(0);
  };
  return { player, status, isStarting, start, rewind };
}
