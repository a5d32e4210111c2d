/*
 * Renders one of five views of a photo intake, tested in a fixed order: unreadable, still working,
 * nothing made, handed over to the web, and finally the created products. `useIntakeResult`
 * supplies the outcome and the data, while `useContinueChoice` tracks the place being sent and
 * turns `isOnWeb` on once the server has accepted "web". Both hooks run before the first early
 * return, so the order of hooks stays the same from render to render.
 */
import { useRouter } from "expo-router";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import Laptop from "lucide-react-native/icons/laptop";
import Smartphone from "lucide-react-native/icons/smartphone";
import { PANEL_BASE_URL } from "@/core/panel-url";
import { faNumber } from "@/domain/text/fa-number";
import { withImpact } from "@/ui/haptic";
import { ShopStartPrimaryButton, ShopStartQuietButton, ShopStartSecondaryButton } from "../kit/step-buttons";
import { ShopStartBusyStep, ShopStartSentence, ShopStartStep } from "../kit/step-screen";
import { HOME_ROUTE } from "../landing-decision";
import { reasonForNothing } from "./intake-outcome";
import { PhotoTiles } from "./photo-tiles";
import { type Place, useContinueChoice } from "./use-continue-choice";
import { useIntakeResult } from "./use-intake-result";

/** Shows the products created from the photos, and asks whether to continue on the phone or on the web. */
export function CaptureResult() {
  const router = useRouter();
  const { intake, outcome, isConnected, isFetching, retry } = useIntakeResult();
  const goHome = withImpact(() => router.dismissTo(HOME_ROUTE));
  // Gets the bare navigation instead of `goHome`, because the hook gives its own haptic when a
  // place is pressed, and `goHome` would add another when the reply arrives.
  const { choice, isOnWeb, goOn } = useContinueChoice(() => router.dismissTo(HOME_ROUTE));
  // `replace` takes this result off the stack, so going back from the camera does not lead to an
  // outdated result.
  const takeMore = withImpact(() => router.replace("/capture/camera"));

  // Has to come before the test for a missing intake: a failed read can leave `intake` undefined
  // too, and the spinner would then hide the retry button.
  if (outcome === "unreadable") {
    return (
      <ShopStartStep
        onClose={goHome}
        icon={CircleAlert}
        text="وضعیت عکس‌ها خوانده نشد. اینترنت را نگاه کن و دوباره امتحان کن."
        actions={
          <ShopStartPrimaryButton label="دوباره امتحان کن" loading={isFetching} onPress={withImpact(retry)} />
        }
      />
    );
  }
  // Also covers the time before the first data arrives, and narrows `intake` for the views below,
  // which read it without a check.
  if (!intake || outcome === "working") {
    // Items without a thumbnail are dropped, since `flatMap` adds nothing for an empty array: "a",
    // undefined, "b" become two photos. The index in the tile keys below keeps them unique if two
    // photos share a URL.
    const photos = (intake?.items ?? []).flatMap(({ thumbnailUrl }) => thumbnailUrl || []);
    return (
      <ShopStartBusyStep
        onClose={goHome}
        title="دارم کالاهایت را می‌سازم…"
        text="لازم نیست منتظر بمانی؛ کالاها خودشان روی سایتت می‌آیند."
      >
        {photos.length > 0 ? (
          <PhotoTiles tiles={photos.map((imageUrl, index) => ({ key: `${index}-${imageUrl}`, imageUrl }))} />
        ) : null}
      </ShopStartBusyStep>
    );
  }
  if (outcome === "nothing") {
    return (
      <ShopStartStep
        onClose={goHome}
        icon={CircleAlert}
        text={reasonForNothing(intake)}
        actions={<ShopStartPrimaryButton label="دوباره عکس بگیر" onPress={takeMore} />}
      />
    );
  }
  // A failed request for "web" leaves `isOnWeb` false, so the user stays at the choice below and
  // can press again.
  if (isOnWeb) {
    return (
      <ShopStartStep
        onClose={goHome}
        icon={Laptop}
        title="برو سراغ کامپیوترت"
        text={handOverText(isConnected)}
        actions={<ShopStartPrimaryButton label="باشه" onPress={goHome} />}
      />
    );
  }
  // The title counts `intake.created`, while `PhotoTiles` draws six tiles at most, so the number
  // can be higher than the tiles on screen. The quiet button is disabled while a choice is being
  // sent, so a new capture cannot start in the middle of it.
  return (
    <ShopStartStep
      onClose={goHome}
      title={`${faNumber(intake.created)} کالا ساخته شد`}
      actions={
        <>
          <ContinueButtons isConnected={isConnected} choice={choice} onChoose={goOn} />
          <ShopStartQuietButton label="باز هم عکس بگیر" disabled={choice !== null} onPress={takeMore} />
        </>
      }
    >
      <PhotoTiles
        tiles={intake.products.map(({ id, name = "", imageUrl }) => ({
          key: String(id),
          imageUrl,
          label: name,
        }))}
      />
      <ShopStartSentence>کجا ادامه می‌دهی؟ تا منتشر نکنی، هر جا باشی همه‌چیز تمرینی است.</ShopStartSentence>
    </ShopStartStep>
  );
}

type ContinueButtonsProps = {
  isConnected: boolean;
  /**
   * The place whose request is under way, or null while both buttons can be pressed.
   */
  choice: Place | null;
  onChoose: (place: Place) => void;
};

/** Offers the web first if the web panel has connected this phone: the user is probably at a computer. */
function ContinueButtons({ isConnected, choice, onChoose }: ContinueButtonsProps) {
  // A pending choice disables both buttons, but only the chosen one shows a spinner: with `choice`
  // "web", the phone button is disabled without `loading`.
  const propsOf = (place: Place) => ({
    label: place === "web" ? "در وب ادامه می‌دهم" : "در موبایل ادامه می‌دهم",
    icon: place === "web" ? Laptop : Smartphone,
    loading: choice === place,
    disabled: choice !== null,
    onPress: () => onChoose(place),
  });
  // `as const` keeps the entries as the literals "web" and "phone"; as plain strings they would
  // not fit `propsOf`.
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
