/*
 * Decides which practice-copy cards the home screen shows, from two queries: the sandbox status,
 * which carries the build job, and the shop-start state, which tells whether products can still be
 * brought in. The build card and the photo prompt are independent, so both, one or neither can
 * appear. The cards hold no state of their own and lead to other screens or to the web panel.
 */
import { useRouter } from "expo-router";
import ArrowLeft from "lucide-react-native/icons/arrow-left";
import Camera from "lucide-react-native/icons/camera";
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import ExternalLink from "lucide-react-native/icons/external-link";
import Settings from "lucide-react-native/icons/settings";
import { ActivityIndicator, Pressable, View } from "react-native";
import { useRouteAccess } from "@/core/access/permission-checks";
import { useCurrentBusiness } from "@/core/session/current-business";
import { isSandboxBusiness } from "@/domain/sandbox/businesses";
import { SANDBOX_COPY } from "@/domain/sandbox/sandbox-copy";
import {
  isFirstSandboxBuild,
  isSandboxBuildFailed,
  isSandboxJobRunning,
  type SandboxJob,
} from "@/domain/sandbox/sandbox-model";
import { useShopStartPhase, useShopStartState } from "@/features/shop-start/api";
import { isShopStartIntakeReading, isShopStartPrePublish } from "@/features/shop-start/records";
import { AppButton } from "@/ui/app-button";
import { withImpact } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { useReloadAfterJob, useSandboxStatus } from "./api";
import { SandboxBuildSteps } from "./build-steps";
import { openSandboxScreen, openShopStartPanelSite } from "./open-places";
import { Card, CardTitle, LinkRow } from "./screen/card";
import { BuildFailure } from "./screen/failed-build-card";

/** Shows a practice copy's first build until it succeeds, and asks for product photos until the shop is published. */
export function SandboxHomeCards() {
  const business = useCurrentBusiness();
  const { canOpen } = useRouteAccess();
  const isSandbox = isSandboxBusiness(business);
  // A live shop that has a practice copy loads the status too, so the build card can appear there
  // as well as inside the copy.
  const { data: status } = useSandboxStatus({ enabled: isSandbox || Boolean(business?.currentSandbox) });
  // Stricter than the condition above: from the live shop, a copy that is not active enables the
  // status query but not the shop-start query.
  const isAsked = isSandbox || business?.currentSandbox?.active === true;
  const { data: state } = useShopStartState({ enabled: isAsked });
  const isReadingPhotos = isShopStartIntakeReading(state?.intake);
  // `useSandboxStatus` already reloads when the build job ends. This call does the same for the
  // reading of photos, which that hook does not follow.
  useReloadAfterJob(isReadingPhotos);

  const job = status?.job;
  // A first build that is neither running nor failed gives null, and so does any job that is not a
  // first build. The card below can therefore treat a job that has not failed as running.
  const build =
    isFirstSandboxBuild(job) && (isSandboxJobRunning(job) || isSandboxBuildFailed(job)) ? job : null;
  // Photos are not requested while earlier ones are still being read, or from a user who may not
  // open the capture screen. TypeScript also narrows `state` through this constant, which the
  // access to `state.products` below needs.
  const takesPhotos =
    isShopStartPrePublish(state) &&
    state?.canBringProducts === true &&
    !isReadingPhotos &&
    canOpen("capture");
  // Returning null, not an empty `View`, keeps the home screen from laying out a blank element.
  if (!build && !takesPhotos) return null;
  return (
    <View className="gap-3">
      {build ? <SandboxBuildCard job={build} /> : null}
      {takesPhotos ? state.products.own > 0 ? <MorePhotosLine /> : <OwnProductsCard /> : null}
    </View>
  );
}

function SandboxBuildCard({ job }: { job: SandboxJob }) {
  const { colors } = useTheme();
  // Every phase other than `after` gets the setup titles and, on failure, `SetupFailure`; only
  // `after` gets the practice wording and the settings link.
  const isPractice = useShopStartPhase() === "after";
  const hasFailed = isSandboxBuildFailed(job);
  const { practiceBuildTitle, buildTitle, practiceBuildFailedTitle, buildFailedTitle } = SANDBOX_COPY;
  const title = isPractice ? practiceBuildTitle : buildTitle;
  const failedTitle = isPractice ? practiceBuildFailedTitle : buildFailedTitle;
  return (
    <Card tone={hasFailed ? "sandbox" : "plain"}>
      <View accessibilityLiveRegion="polite" className="gap-3">
        <View className="flex-row-reverse items-center gap-2">
          {hasFailed ? (
            <Icon as={CircleAlert} size={18} color="warningText" />
          ) : (
            <ActivityIndicator size="small" color={colors.accent} />
          )}
          <CardTitle>{hasFailed ? failedTitle : title}</CardTitle>
        </View>
        {hasFailed ? null : <SandboxBuildSteps job={job} />}
        {hasFailed && isPractice ? (
          <BuildFailure text={job.error || SANDBOX_COPY.practiceBuildFailed} />
        ) : null}
        {hasFailed && !isPractice ? <SetupFailure /> : null}
        {isPractice ? (
          <LinkRow icon={Settings} label={SANDBOX_COPY.settings} onPress={openSandboxScreen} />
        ) : null}
      </View>
    </Card>
  );
}

/**
 * Shows a fixed text and leads to the web panel, whereas a failed practice build shows the job's
 * own error when there is one.
 */
const SetupFailure = () => (
  <>
    <Text className="text-[13px]">{SANDBOX_COPY.buildFailed}</Text>
    <LinkRow icon={ExternalLink} label={SANDBOX_COPY.buildFailedLink} onPress={openShopStartPanelSite} />
  </>
);

/**
 * Shown while the shop has no products of its own. It opens the capture start screen.
 */
function OwnProductsCard() {
  const router = useRouter();
  return (
    <Card>
      <View className="flex-row-reverse items-center gap-3">
        <View className="size-10 items-center justify-center rounded-xl bg-accent-soft">
          <Icon as={Camera} color="accentSoftForeground" />
        </View>
        <CardTitle>{SANDBOX_COPY.ownProductsTitle}</CardTitle>
      </View>
      <AppButton
        icon={ArrowLeft}
        label={SANDBOX_COPY.takePhotos}
        onPress={withImpact(() => router.push("/capture"))}
      />
    </Card>
  );
}

/**
 * Takes the place of the larger card once the shop has its own products: with `own` at 0 the card
 * appears, with 1 this line does. It goes straight to the camera.
 */
function MorePhotosLine() {
  const router = useRouter();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={SANDBOX_COPY.morePhotos}
      onPress={withImpact(() => router.push("/capture/camera"))}
      className="min-h-11 flex-row-reverse items-center gap-2 px-1 active:opacity-70"
    >
      <Icon as={Camera} size={18} color="link" />
      <Text className="font-medium text-link">{SANDBOX_COPY.morePhotos}</Text>
      <Icon as={ChevronLeft} size={16} color="link" />
    </Pressable>
  );
}
