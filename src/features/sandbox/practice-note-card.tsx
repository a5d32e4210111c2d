/*
 * Shows at most one note about the practice copy, with a button to dismiss it and sometimes one
 * for the next step. `useDueNote` combines the current business, the shop-start state and the
 * stored record of seen notes, and `practiceNoteOf` picks the note. Dismissing updates the cached
 * record and the stored one, both under the live shop's id, so the note counts as seen in the live
 * shop and in its copy.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import { router } from "expo-router";
import FlaskConical from "lucide-react-native/icons/flask-conical";
import Store from "lucide-react-native/icons/store";
import { useState } from "react";
import { View } from "react-native";
import { useCurrentBusiness } from "@/core/session/current-business";
import { isSandboxBusiness } from "@/domain/sandbox/businesses";
import { SANDBOX_COPY } from "@/domain/sandbox/sandbox-copy";
import { useShopStartState } from "@/features/shop-start/api";
import { AppButton } from "@/ui/app-button";
import { haptic } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { openSandboxScreen } from "./open-places";
import {
  markNoteSeen,
  type PracticeNote,
  practiceNoteOf,
  readSeenNotes,
  type SeenNotes,
} from "./practice-notes";
import { useSandboxSwitch } from "./use-sandbox-switch";

const NOTES = {
  welcome: { icon: Store, title: SANDBOX_COPY.welcomeTitle, text: SANDBOX_COPY.welcome },
  published: { icon: FlaskConical, title: SANDBOX_COPY.publishedTitle, text: SANDBOX_COPY.published },
};

/** Explains the practice copy before the shop is published, and again soon after. Dismissed notes do not return. */
export function PracticeNoteCard() {
  const { note, state, dismiss } = useDueNote();
  const { busy, enterSandbox } = useSandboxSwitch();
  if (!note) return null;

  const { icon, title, text } = NOTES[note];
  const enter = async () => {
    // Dismissing first removes the card without waiting for the switch; the note stays dismissed
    // even if the switch does not succeed.
    dismiss();
    if ((await enterSandbox()) === "missing") openSandboxScreen();
  };
  const publish = () => {
    dismiss();
    router.push("/capture/publish");
  };
  const canPublish = state?.canPublish === true && state.stage === "site";
  // A welcome note offers a second button only when the shop can be published. Otherwise this is
  // false, and the dismiss button becomes the primary one.
  const next =
    note === "published"
      ? { label: SANDBOX_COPY.enter, onPress: enter }
      : canPublish && { label: SANDBOX_COPY.publish, onPress: publish };
  return (
    <View accessibilityLiveRegion="polite" className="gap-3 rounded-2xl bg-accent-soft p-4">
      <View className="flex-row-reverse items-center gap-2">
        <Icon as={icon} color="accent" />
        <Text className="flex-1 font-bold text-[15px]">{title}</Text>
      </View>
      <Text className="text-[13px]">{text}</Text>
      <View className="flex-row-reverse gap-2">
        <AppButton
          className="flex-1"
          variant={next ? "secondary" : "primary"}
          label={SANDBOX_COPY.noteOk}
          onPress={dismiss}
        />
        {next ? <AppButton className="flex-1" disabled={busy} {...next} /> : null}
      </View>
    </View>
  );
}

function useDueNote() {
  const business = useCurrentBusiness();
  const isSandbox = isSandboxBusiness(business);
  const hasPractice = business?.currentSandbox?.active === true;
  const { data: state } = useShopStartState({ enabled: isSandbox || hasPractice });
  const liveId = state?.live.id ?? null;
  // Fixed at mount, so every render judges the note against the same moment.
  const [now] = useState(Date.now);
  const client = useQueryClient();
  const queryKey = ["practice-note", liveId];
  const { data: seen } = useQuery({
    queryKey,
    queryFn: () => readSeenNotes(liveId ?? ""),
    enabled: liveId !== null,
    staleTime: Number.POSITIVE_INFINITY,
  });
  // No note is chosen until the seen record has loaded, so a dismissed note does not flash up
  // first.
  const note: PracticeNote | null = seen
    ? practiceNoteOf({ isSandbox, hasPractice, state, seen, now })
    : null;
  return {
    note,
    state,
    dismiss: () => {
      haptic.impact();
      if (!note || !liveId) return;
      // The cache changes before the stored record is written, so the card disappears at once.
      client.setQueryData<SeenNotes>(queryKey, (known) => known && { ...known, [note]: true });
      void markNoteSeen(note, liveId);
    },
  };
}
