/*
 * Lays out the practice copy screen from a single `useSandboxOverview` result, so that its parts
 * agree on the situation. The build cards follow `runningBuild` and `failedBuild`, and `NextStep`
 * offers the main action that fits. The reset and archive cards appear only if there is a copy and
 * the user may manage it. Both get `place`, which they need to move the user after the change.
 */
import ArrowLeftRight from "lucide-react-native/icons/arrow-left-right";
import FlaskConical from "lucide-react-native/icons/flask-conical";
import Undo2 from "lucide-react-native/icons/undo-2";
import Users from "lucide-react-native/icons/users";
import { ActivityIndicator, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { usePermissions } from "@/core/access/permission-checks";
import { SANDBOX_COPY } from "@/domain/sandbox/sandbox-copy";
import type { SandboxJob } from "@/domain/sandbox/sandbox-model";
import { AppButton } from "@/ui/app-button";
import { withImpact } from "@/ui/haptic";
import { HeaderBackButton } from "@/ui/header/header-back-button";
import { MobileScreenHeader } from "@/ui/header/screen-header";
import { Icon } from "@/ui/icon";
import { KeyboardAwareScrollView } from "@/ui/keyboard";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { useSafeBack } from "@/ui/use-safe-back";
import { SandboxBuildSteps } from "../build-steps";
import { NotHereCard } from "../not-here-card";
import { openSandboxPanelSettings } from "../open-places";
import { ArchiveCard } from "./archive-card";
import { Card, CardTitle, LinkRow } from "./card";
import { CreateSandboxCard } from "./create-sandbox-card";
import { FailedBuildCard } from "./failed-build-card";
import { HeroCard } from "./hero-card";
import { ResetCard } from "./reset-card";
import { useSandboxOverview } from "./use-sandbox-overview";

/** Explains the shop's practice copy, and lets the user create, enter, leave, reset and archive it. */
export function SandboxScreen() {
  const goBack = useSafeBack();
  const { bottom } = useSafeAreaInsets();
  const canManage = usePermissions().can("settings.sandbox");
  const overview = useSandboxOverview();
  const { sandbox, liveName, liveBusinessId, isSandbox, runningBuild, failedBuild, isBuilding } = overview;
  // For now this is simply where the user is. It is called `wasInside` because the cards use it
  // after the copy has changed.
  const place = { wasInside: isSandbox, liveBusinessId };
  // The bottom inset is added to the padding so that the last card can scroll clear of the
  // system's bar: an inset of 34 gives 58. A reset is blocked while `runningBuild` is set, whereas
  // archiving goes by `isBuilding`.
  return (
    <View className="flex-1 bg-background">
      <MobileScreenHeader
        title={SANDBOX_COPY.switchTitle}
        rightAction={<HeaderBackButton onPress={goBack} />}
      />
      <KeyboardAwareScrollView
        bottomOffset={24}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{ padding: 16, paddingBottom: bottom + 24, gap: 12 }}
      >
        <HeroCard domain={sandbox?.domain ?? null} isInside={isSandbox} liveName={liveName} />
        {runningBuild ? <BuildCard job={runningBuild} /> : null}
        {failedBuild ? <FailedBuildCard error={failedBuild.error} /> : null}
        <NextStep {...overview} canManage={canManage} />
        <NotHereCard title={SANDBOX_COPY.notHereTitle} />
        <MembersNote />
        {sandbox && canManage ? (
          <>
            <ResetCard {...place} liveName={liveName} blocked={runningBuild !== null} />
            <ArchiveCard {...place} isBuilding={isBuilding} />
          </>
        ) : null}
      </KeyboardAwareScrollView>
    </View>
  );
}

/**
 * Derived from the hook, so the props keep matching `{...overview}` when the hook's result
 * changes.
 */
type NextStepProps = ReturnType<typeof useSandboxOverview> & { canManage: boolean };

/**
 * The button to leave or enter the practice copy. If the shop has no practice copy, the form to create one, or a note
 * for users who may not create one.
 */
function NextStep({
  sandbox,
  isSandbox,
  isLoading,
  busy,
  runningBuild,
  enterSandbox,
  leaveSandbox,
  canManage,
}: NextStepProps) {
  const { colors } = useTheme();
  // The transfer link depends on `products.view`, not on `settings.sandbox`, so users who may not
  // manage the copy can still get it.
  const canTransfer = usePermissions().can("products.view");
  // The order of the checks matters. Being inside comes first, so the way back is offered even if
  // `sandbox` is empty or still loading.
  if (isSandbox) {
    return (
      <View>
        <AppButton
          size="lg"
          icon={Undo2}
          label={SANDBOX_COPY.backToLive}
          disabled={busy}
          onPress={withImpact(leaveSandbox)}
        />
        {canTransfer ? (
          <LinkRow
            icon={ArrowLeftRight}
            label={SANDBOX_COPY.transferInPanel}
            onPress={openSandboxPanelSettings}
          />
        ) : null}
      </View>
    );
  }
  // Entering waits for a running build as well as for `busy`. Leaving, above, waits only for
  // `busy`.
  if (sandbox) {
    return (
      <AppButton
        size="lg"
        icon={FlaskConical}
        label={SANDBOX_COPY.enter}
        disabled={busy || runningBuild !== null}
        onPress={withImpact(enterSandbox)}
      />
    );
  }
  // This stands below the check for `sandbox`, so a reload doesn't replace the button of a known
  // copy with a spinner. It stands above the form, so nobody is offered to create a copy before it
  // is known whether there is one.
  if (isLoading) {
    return (
      <View className="min-h-16 items-center justify-center">
        <ActivityIndicator color={colors.accent} />
      </View>
    );
  }
  if (canManage) return <CreateSandboxCard />;
  return (
    <Card>
      <Text className="text-[13px]">{SANDBOX_COPY.noSandboxAsk}</Text>
    </Card>
  );
}

function BuildCard({ job }: { job: SandboxJob }) {
  const { colors } = useTheme();
  // The live region covers only the title row, so changes in the build steps aren't announced
  // through it.
  return (
    <Card>
      <View accessibilityLiveRegion="polite" className="flex-row-reverse items-center gap-2">
        <ActivityIndicator size="small" color={colors.accent} />
        <CardTitle>{SANDBOX_COPY.buildTitle}</CardTitle>
      </View>
      <SandboxBuildSteps job={job} />
    </Card>
  );
}

/**
 * Shown to all users of the screen, whatever their permissions and whether or not there is a copy.
 */
const MembersNote = () => (
  <View className="flex-row-reverse items-start gap-2.5 rounded-2xl bg-surface-secondary p-4">
    <Icon as={Users} size={18} color="mutedForeground" />
    <View className="flex-1 gap-1.5">
      <Text className="text-[13px]">{SANDBOX_COPY.membersNote}</Text>
      <Text className="text-[12px] text-muted-foreground">{SANDBOX_COPY.onlyYou}</Text>
    </View>
  </View>
);
