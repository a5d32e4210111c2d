/*
 * Renders the reset of the practice copy as a button that opens into a card. `useResetJob` drives
 * the card: in the state `idle` it shows the form, otherwise `ResetProgress`. The form collects
 * the mode, the source for a full reset and the typed shop name, and `reset.send` starts the job.
 * The callback given to `useResetJob` reports the success, moves the user along and closes the
 * card.
 */
import CircleAlert from "lucide-react-native/icons/circle-alert";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import X from "lucide-react-native/icons/x";
import { useState } from "react";
import { Pressable, View } from "react-native";
import { SANDBOX_COPY } from "@/domain/sandbox/sandbox-copy";
import { isShopNameConfirmed } from "@/domain/sandbox/sandbox-model";
import { useBusinessProfile } from "@/records/business";
import { AppButton } from "@/ui/app-button";
import { FormField } from "@/ui/form/form-field";
import { haptic } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { Toast } from "@/ui/toast";
import { SandboxBuildSteps } from "../build-steps";
import { OptionBox } from "../option-box";
import { followSandboxChange } from "../reload-businesses";
import { useSandboxSourceChoice } from "../source-choice";
import { SandboxSourcePicker } from "../source-picker";
import { Card, CardError, CardTitle } from "./card";
import { useResetJob } from "./use-reset-job";

type Mode = "full" | "documents";

/**
 * `as const` keeps each `mode` a literal type. As a plain string it wouldn't fit `setMode`, which
 * takes a `Mode`.
 */
const MODES = [
  { mode: "full", title: SANDBOX_COPY.resetFull, caption: SANDBOX_COPY.resetFullHint },
  { mode: "documents", title: SANDBOX_COPY.resetDocuments, caption: SANDBOX_COPY.resetDocumentsHint },
] as const;

type ResetCardProps = {
  liveName: string;
  wasInside: boolean;
  liveBusinessId: string | null;
  /**
   * Disables only the button that opens the card. A card that is already open doesn't look at it.
   */
  blocked: boolean;
};

/** Rebuilds the practice copy, or only its documents. To confirm, the user must type the shop's name. */
export function ResetCard({ liveName, wasInside, liveBusinessId, blocked }: ResetCardProps) {
  const [isOpen, setOpen] = useState(false);
  const [mode, setMode] = useState<Mode>("full");
  const [typedName, setTypedName] = useState("");
  // The profile is needed only for the source choice, so it isn't requested before the card is
  // open.
  const { data: profile } = useBusinessProfile({ enabled: isOpen });
  const choice = useSandboxSourceChoice(profile?.storeCategory);
  const reset = useResetJob(async () => {
    Toast.show({ type: "success", text1: SANDBOX_COPY.resetDone });
    // Awaited before the card closes, so the card stays open until the user has been moved.
    await followSandboxChange({ wasInside, liveBusinessId });
    setOpen(false);
    // Makes the user type the name again before another reset. The chosen mode is kept.
    setTypedName("");
  });

  // Returns a handler instead of acting at once: `open(true, haptic.impact)` gives a function that
  // plays the cue and then opens the card.
  const open = (next: boolean, cue: () => void) => () => {
    cue();
    setOpen(next);
  };
  // This return must stay below the hooks, so that they run in the same order whether the card is
  // open or closed. It also means that `useResetJob` keeps its state while the card is closed.
  if (!isOpen) {
    return (
      <AppButton
        variant="secondary"
        icon={RefreshCw}
        label={SANDBOX_COPY.reset}
        disabled={blocked}
        onPress={open(true, haptic.impact)}
      />
    );
  }
  // The close button is missing while the job runs, but there in the states `idle` and `failed`.
  // Closing with it only hides the card, so the mode and the typed name are still there on
  // reopening. The confirm button stays disabled until `isShopNameConfirmed` accepts the typed
  // name. A `full` reset sends the mode and the source; a `documents` reset sends the mode alone,
  // as its form has no source picker.
  return (
    <Card tone="sandbox">
      <View className="flex-row-reverse items-center justify-between">
        <CardTitle icon={RefreshCw}>{SANDBOX_COPY.resetTitle}</CardTitle>
        {reset.state === "running" ? null : (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel="بستن بازنشانی"
            hitSlop={8}
            onPress={open(false, haptic.selection)}
          >
            <Icon as={X} color="mutedForeground" />
          </Pressable>
        )}
      </View>
      {reset.state === "idle" ? (
        <>
          <ResetWarning />
          <Text className="font-medium text-[13px]">{SANDBOX_COPY.resetModeLabel}</Text>
          <View
            accessibilityRole="radiogroup"
            accessibilityLabel={SANDBOX_COPY.resetModeLabel}
            className="gap-2.5"
          >
            {MODES.map((one) => (
              <OptionBox
                key={one.mode}
                title={one.title}
                caption={one.caption}
                isSelected={mode === one.mode}
                disabled={reset.isSending}
                onSelect={() => setMode(one.mode)}
              />
            ))}
          </View>
          {mode === "full" ? (
            <>
              <Text className="font-medium text-[13px]">{SANDBOX_COPY.sourceLabel}</Text>
              <SandboxSourcePicker choice={choice} disabled={reset.isSending} />
            </>
          ) : null}
          <FormField
            required
            label={SANDBOX_COPY.resetConfirmLabel}
            placeholder={liveName}
            autoCorrect={false}
            autoCapitalize="none"
            value={typedName}
            onChangeText={setTypedName}
          />
          {reset.error ? <CardError>{reset.error.message || SANDBOX_COPY.resetFailed}</CardError> : null}
          <AppButton
            variant="danger"
            label={reset.isSending ? SANDBOX_COPY.resetStarting : SANDBOX_COPY.resetConfirm}
            disabled={reset.isSending || !isShopNameConfirmed(typedName, liveName)}
            onPress={() => reset.send(mode === "full" ? { mode, source: choice.source } : { mode })}
          />
        </>
      ) : (
        <ResetProgress {...reset} />
      )}
    </Card>
  );
}

const ResetWarning = () => (
  <View className="flex-row-reverse items-start gap-2 rounded-xl bg-warning p-3">
    <Icon as={CircleAlert} size={18} color="warningForeground" />
    <Text className="flex-1 text-[13px] text-warning-foreground">{SANDBOX_COPY.resetWarning}</Text>
  </View>
);

/**
 * Gets the whole result of `useResetJob` as props. Any state other than `failed` is shown as
 * running, which holds because `ResetCard` doesn't render this while `idle`. If there is no job,
 * or its error is empty, the hint takes the place of the reason. The button there calls `forget`
 * and doesn't close the card itself.
 */
function ResetProgress({ state, job, forget }: ReturnType<typeof useResetJob>) {
  return (
    <View accessibilityLiveRegion="polite" className="gap-3">
      {state === "failed" ? (
        <>
          <Text className="font-bold text-warning-text">{SANDBOX_COPY.resetFailed}</Text>
          <Text className="text-[13px]">{job?.error || SANDBOX_COPY.resetFailedHint}</Text>
          <AppButton variant="secondary" label="بستن" onPress={forget} />
        </>
      ) : (
        <>
          <Text className="text-[13px]">{SANDBOX_COPY.resetRunning}</Text>
          <SandboxBuildSteps job={job} />
        </>
      )}
    </View>
  );
}
