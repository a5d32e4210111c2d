import { useRouter } from "expo-router";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import Laptop from "lucide-react-native/icons/laptop";
import Smartphone from "lucide-react-native/icons/smartphone";
import type { ReactNode } from "react";
import { ActivityIndicator, View } from "react-native";
import { PANEL_BASE_URL } from "@/core/panel-url";
import { faNumber } from "@/domain/text/fa-number";
import { haptic } from "@/ui/haptic";
import { MobileScreenHeader, MobileScreenHeaderCloseAction } from "@/ui/header/screen-header";
import { useTheme } from "@/ui/theme/use-theme";
import { ShopStartPrimaryButton, ShopStartQuietButton, ShopStartSecondaryButton } from "../kit/step-buttons";
import { ShopStartHeroIcon, ShopStartScreen, ShopStartSentence, ShopStartTitle } from "../kit/step-screen";
import { HOME_ROUTE } from "../landing-decision";
import type { ShopStartIntake } from "../records";
import { reasonForNothing } from "./intake-outcome";
import { PhotoTiles } from "./photo-tiles";
import { type Place, useContinueChoice } from "./use-continue-choice";
import { useIntakeResult } from "./use-intake-result";

/** What the assistant has made of the photos, and where the owner goes on. */
export function CaptureResult() {
  const router = useRouter();
  const { intake, outcome, isConnected, isFetching, retry } = useIntakeResult();
  const goHome = () => {
    haptic.impact();
    router.dismissTo(HOME_ROUTE);
  };
  const { choice, isOnWeb, goOn } = useContinueChoice(() => router.dismissTo(HOME_ROUTE));
  const takeMore = () => {
    haptic.impact();
    router.replace("/capture/camera");
  };
  const step = { onClose: goHome };

  if (!intake || outcome === "working" || outcome === "unreadable") {
    if (outcome !== "unreadable") return <Working {...step} intake={intake} />;
    const tryAgain = () => {
      haptic.impact();
      retry();
    };
    return (
      <Step
        {...step}
        actions={<ShopStartPrimaryButton label="دوباره امتحان کن" loading={isFetching} onPress={tryAgain} />}
      >
        <ShopStartHeroIcon icon={CircleAlert} />
        <ShopStartSentence>وضعیت عکس‌ها خوانده نشد. اینترنت را نگاه کن و دوباره امتحان کن.</ShopStartSentence>
      </Step>
    );
  }
  if (outcome === "nothing") {
    return (
      <Step {...step} actions={<ShopStartPrimaryButton label="دوباره عکس بگیر" onPress={takeMore} />}>
        <ShopStartHeroIcon icon={CircleAlert} />
        <ShopStartSentence>{reasonForNothing(intake)}</ShopStartSentence>
      </Step>
    );
  }
  if (isOnWeb) {
    return (
      <Step {...step} actions={<ShopStartPrimaryButton label="باشه" onPress={goHome} />}>
        <ShopStartHeroIcon icon={Laptop} />
        <ShopStartTitle>برو سراغ کامپیوترت</ShopStartTitle>
        <ShopStartSentence>{handOverText(isConnected)}</ShopStartSentence>
      </Step>
    );
  }
  return (
    <Step
      {...step}
      actions={
        <>
          <ContinueButtons isConnected={isConnected} choice={choice} onChoose={goOn} />
          <ShopStartQuietButton label="باز هم عکس بگیر" disabled={choice !== null} onPress={takeMore} />
        </>
      }
    >
      <ShopStartTitle>{`${faNumber(intake.created)} کالا ساخته شد`}</ShopStartTitle>
      <PhotoTiles
        tiles={intake.products.map(({ id, name = "", imageUrl }) => ({
          key: String(id),
          imageUrl,
          label: name,
        }))}
      />
      <ShopStartSentence>کجا ادامه می‌دهی؟ تا منتشر نکنی، هر جا باشی همه‌چیز تمرینی است.</ShopStartSentence>
    </Step>
  );
}

type ContinueButtonsProps = {
  isConnected: boolean;
  choice: Place | null;
  onChoose: (place: Place) => void;
};

/** With a computer already at it, that is the likelier place. */
function ContinueButtons({ isConnected, choice, onChoose }: ContinueButtonsProps) {
  const propsOf = (place: Place) => ({
    label: place === "web" ? "در وب ادامه می‌دهم" : "در موبایل ادامه می‌دهم",
    icon: place === "web" ? Laptop : Smartphone,
    loading: choice === place,
    disabled: choice !== null,
    onPress: () => onChoose(place),
  });
  const [first, second] = isConnected ? (["web", "phone"] as const) : (["phone", "web"] as const);
  return (
    <>
      <ShopStartPrimaryButton {...propsOf(first)} />
      <ShopStartSecondaryButton {...propsOf(second)} />
    </>
  );
}

function handOverText(isConnected: boolean): string {
  const then = "آنجا هر کاری خواستی امتحان کن و هر وقت آماده بودی «منتشر کن» را بزن.";
  if (isConnected) return `پنل پارمل روی کامپیوترت باز می‌شود. ${then}`;
  const panel = PANEL_BASE_URL.replace(/^[a-z]+:\/\//i, "") || "پنل پارمل";
  return `در کامپیوتر ${panel} را باز کن و با همین شماره وارد شو. ${then}`;
}

function Working({ intake, onClose }: { intake?: ShopStartIntake; onClose: () => void }) {
  const { colors } = useTheme();
  const photos = (intake?.items ?? []).flatMap(({ thumbnailUrl }) => thumbnailUrl || []);
  return (
    <Step onClose={onClose}>
      <View accessibilityLiveRegion="polite" className="items-center gap-2.5">
        {photos.length > 0 ? (
          <PhotoTiles tiles={photos.map((imageUrl, index) => ({ key: `${index}-${imageUrl}`, imageUrl }))} />
        ) : null}
        <ActivityIndicator size="small" color={colors.accent} />
        <ShopStartTitle>دارم کالاهایت را می‌سازم…</ShopStartTitle>
        <ShopStartSentence>لازم نیست منتظر بمانی؛ کالاها خودشان روی سایتت می‌آیند.</ShopStartSentence>
      </View>
    </Step>
  );
}

type StepProps = { onClose: () => void; actions?: ReactNode; children: ReactNode };

const Step = ({ onClose, ...step }: StepProps) => (
  <ShopStartScreen
    {...step}
    header={
      <MobileScreenHeader
        showBorder={false}
        rightAction={<MobileScreenHeaderCloseAction accessibilityLabel="بستن" onPress={onClose} />}
      />
    }
  />
);
