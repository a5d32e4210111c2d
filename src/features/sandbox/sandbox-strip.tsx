/*
 * Renders a one-line strip that can be tapped for more information while the current business is a
 * sandbox. `useSandboxStripShown` decides whether there is a strip at all, and the shop-start
 * phase then picks its look. Both looks share `openInfo`, which only sets a flag in the overlay
 * store.
 */
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import FlaskConical from "lucide-react-native/icons/flask-conical";
import Store from "lucide-react-native/icons/store";
import { Pressable } from "react-native";
import { useUiOverlayStore } from "@/core/navigation/ui-overlay-store";
import { useCurrentBusiness } from "@/core/session/current-business";
import { isSandboxBusiness } from "@/domain/sandbox/businesses";
import { SANDBOX_COPY } from "@/domain/sandbox/sandbox-copy";
import { useShopStartPhase } from "@/features/shop-start/api";
import { haptic } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";

export function useSandboxStripShown(): boolean {
  const isSandbox = isSandboxBusiness(useCurrentBusiness());
  // `useShopStartPhase()` stands to the left of `&&` so that it runs on every render. On the right
  // it would be skipped outside a sandbox, and React needs the same hooks in the same order each
  // time.
  return useShopStartPhase() !== "unknown" && isSandbox;
}

/** Says that sales here are not real: a warning in a practice copy, a calm note in an unpublished shop. */
export function SandboxStrip() {
  const isShown = useSandboxStripShown();
  const phase = useShopStartPhase();
  if (!isShown) return null;
  // An `unknown` phase doesn't get this far, because `isShown` is false then. Without that check
  // it would show the warning until the phase is known.
  return phase === "before" ? <CalmStrip /> : <WarningStrip />;
}

function openInfo() {
  haptic.impact();
  useUiOverlayStore.getState().setSandboxInfoOpen(true);
}

const ROW = "min-h-9 flex-row-reverse items-center gap-2 rounded-xl px-3 py-2";

function CalmStrip() {
  // Screen readers get `prePublish`, while the visible text is `prePublishStrip`, cut to one line.
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={SANDBOX_COPY.prePublish}
      accessibilityHint="دیدن سایت و منتشر کردن فروشگاه"
      onPress={openInfo}
      className={`${ROW} border border-border bg-accent-soft`}
    >
      <Icon as={Store} size={16} color="accent" />
      <Text numberOfLines={1} className="flex-1 text-[12px]">
        {SANDBOX_COPY.prePublishStrip}
      </Text>
      <Icon as={ChevronLeft} size={16} color="accent" />
    </Pressable>
  );
}

function WarningStrip() {
  const { stripLabel, practice, practiceShort } = SANDBOX_COPY;
  // The spoken label joins `stripLabel` and `practice`, while the screen shows `practiceShort` in
  // place of the latter.
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`${stripLabel}، ${practice}`}
      accessibilityHint="توضیح تمرین و برگشت به فروشگاه اصلی"
      onPress={openInfo}
      className={`${ROW} bg-warning`}
    >
      <Icon as={FlaskConical} size={16} color="warningForeground" />
      <Text className="font-bold text-[12px] text-warning-foreground">{stripLabel}</Text>
      <Text numberOfLines={1} className="flex-1 text-[12px] text-warning-foreground">
        {practiceShort}
      </Text>
      <Icon as={ChevronLeft} size={16} color="warningForeground" />
    </Pressable>
  );
}
