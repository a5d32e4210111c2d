import { useAudioPlayer, useAudioPlayerStatus } from "expo-audio";
import { useEffect, useLayoutEffect, useRef, useState } from "react";
import { Toast } from "@/ui/toast";
import { useIsHere } from "@/ui/use-is-here";
import { audioSession } from "./audio-session";

type Release = () => Promise<void>;

/** One player's claim on the phone's sound. Without it the recording still plays, as the phone is set. */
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

/** A player for one recording, for as long as it is on the screen. */
export function usePlayback(source: string, options?: { updateInterval: number }) {
  const player = useAudioPlayer(source || null, options);
  const status = useAudioPlayerStatus(player);
  const [claim] = useState(createClaim);
  const [isStarting, setIsStarting] = useState(false);
  const isBusy = useRef(false);
  const hasFailed = useRef(false);
  const isHere = useIsHere();

  // Only one event names the error, and it may come as soon as the recording is on the screen.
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
      if (!isHere()) return;
      // What did not load stays so until the player is given it anew.
      if (hasFailed.current) player.replace(source);
      hasFailed.current = false;
      player.play();
    } finally {
      isBusy.current = false;
      setIsStarting(false);
    }
  };
  const rewind = () => {
    // Some players go on after they have been moved.
    player.pause();
    void player.seekTo(0);
  };
  return { player, status, isStarting, start, rewind };
}
