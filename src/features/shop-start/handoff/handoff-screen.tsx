import { router, useLocalSearchParams } from "expo-router";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import Smartphone from "lucide-react-native/icons/smartphone";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { BackHandler } from "react-native";
import { replaceWithCamera, replaceWithLanding, replaceWithOnboarding } from "@/core/navigation/landing";
import { useAuth } from "@/core/session/auth-store";
import { useBusinessRestored } from "@/core/session/business-store";
import { haptic, withImpact } from "@/ui/haptic";
import { useBlockParentSwipeBack } from "@/ui/use-block-parent-swipe-back";
import { ShopStartPrimaryButton, ShopStartQuietButton } from "../kit/step-buttons";
import { ShopStartBusyStep, ShopStartStep } from "../kit/step-screen";
import type { HandoffRoute, HandoffThen } from "./adopt-session";
import { Handoff, type HandoffPhase } from "./handoff";

const SPENT = "این کد دیگر کار نمی‌کند. از پنل یک کد تازه بگیر.";

const firstOf = (value: string | string[] | undefined) => (Array.isArray(value) ? value[0] : value);

export const handoffThenOf = (value: string | string[] | undefined): HandoffThen =>
  firstOf(value) === "home" ? "home" : "camera";

/** Opened by a link from the web panel, so that the panel's user can continue on this phone. */
export function HandoffScreen() {
  const params = useLocalSearchParams<{ code?: string | string[]; then?: string | string[] }>();
  const code = firstOf(params.code)?.trim() ?? "";
  // A new link may arrive while this screen shows that the last one failed. The new `key` then restarts the hand-off.
  return <HandoffOfCode key={code} code={code} landing={handoffThenOf(params.then)} />;
}

type HandoffOfCodeProps = { code: string; landing: HandoffThen };

function HandoffOfCode({ code, landing }: HandoffOfCodeProps) {
  const { loading, isAuthenticated } = useAuth();
  const isRestored = useBusinessRestored();
  const { phase, handoff } = useHandoff({ code, landing, isReady: !loading && isRestored });

  const goHome = () => {
    haptic.impact();
    handoff.giveUp();
    router.replace("/");
  };
  useBackButton(phase.name, goHome);
  useBlockParentSwipeBack();

  const home = { label: isAuthenticated ? "برو به خانه" : "ورود به اپ", onPress: goHome };
  switch (phase.name) {
    case "connecting":
    case "connected":
      return <ShopStartBusyStep text="در حال وصل شدن…" />;
    case "confirm":
      return (
        <ShopStartStep
          icon={Smartphone}
          text={questionOf(phase.shopName)}
          actions={
            <>
              <ShopStartPrimaryButton label="ادامه" onPress={withImpact(handoff.proceed)} />
              <ShopStartQuietButton label="نه" onPress={goHome} />
            </>
          }
        />
      );
    case "offline":
      return (
        <ShopStartStep
          icon={CircleAlert}
          text="وصل نشد. اینترنت را نگاه کن و دوباره امتحان کن."
          actions={
            <>
              <ShopStartPrimaryButton label="دوباره امتحان کن" onPress={withImpact(handoff.connect)} />
              <ShopStartQuietButton {...home} />
            </>
          }
        />
      );
    default:
      return (
        <ShopStartStep
          icon={CircleAlert}
          text={phase.name === "refused" ? phase.message : SPENT}
          actions={<ShopStartPrimaryButton {...home} />}
        />
      );
  }
}

/** Starts the hand-off once the stored session and business have been restored, and cancels it on unmount. */
function useHandoff({ code, landing, isReady }: HandoffOfCodeProps & { isReady: boolean }) {
  const [phase, setPhase] = useState<HandoffPhase>({ name: "connecting" });
  const [handoff] = useState(
    () =>
      new Handoff({
        code,
        landing,
        onPhase: (next) => {
          setPhase(next);
          if (next.name === "connected") open(next.route);
          else if (next.name === "confirm") haptic.warning();
          else if (next.name !== "connecting") haptic.error();
        },
      }),
  );
  const hasBegun = useRef(false);
  useEffect(() => {
    // In development, Fast Refresh runs this effect again, but the hand-off must start only once.
    if (!isReady || hasBegun.current) return;
    hasBegun.current = true;
    void handoff.connect();
  }, [isReady, handoff]);
  useEffect(() => () => handoff.giveUp(), [handoff]);
  return { phase, handoff };
}

/** Opens the route and closes all other screens, which may show data of the previous user or business. */
function open(route: HandoffRoute) {
  if (route === "/") replaceWithLanding();
  else if (route === "/onboarding/select-business") replaceWithOnboarding("select-business");
  else replaceWithCamera();
}

/** Android's back button does nothing while connecting, and declines when the user is asked to confirm. */
function useBackButton(phase: HandoffPhase["name"], goHome: () => void) {
  const decline = useEffectEvent(goHome);
  useEffect(() => {
    if (phase !== "connecting" && phase !== "confirm") return;
    const back = BackHandler.addEventListener("hardwareBackPress", () => {
      if (phase === "confirm") decline();
      return true;
    });
    return () => back.remove();
  }, [phase]);
}

const questionOf = (shopName: string) =>
  shopName
    ? `با این کد وارد فروشگاه «${shopName}» می‌شوی و از حساب فعلی‌ات بیرون می‌آیی.`
    : "با این کد وارد فروشگاهی می‌شوی که در پنل باز است و از حساب فعلی‌ات بیرون می‌آیی.";
