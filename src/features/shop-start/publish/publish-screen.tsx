/*
 * Takes the user from the question whether to publish, through the wait, to a retry if it fails.
 * The buttons call a `Publication`, whose store holds the phase and the messages, and
 * `usePublication` combines that store with the loaded shop state, so the screen also follows a
 * publishing that was started elsewhere. The phase is checked before the shop data, because a shop
 * in stage "publishing" or "published" would otherwise fall through to the text that the site is
 * not ready yet.
 */
import CircleAlert from "lucide-react-native/icons/circle-alert";
import Globe from "lucide-react-native/icons/globe";
import { useEffect, useState } from "react";
import { BackHandler } from "react-native";
import { useStore } from "zustand";
import { faNumber } from "@/domain/text/fa-number";
import { withImpact } from "@/ui/haptic";
import { Text } from "@/ui/text";
import { useSafeBack } from "@/ui/use-safe-back";
import { useShopStartState } from "../api";
import { ShopStartPrimaryButton, ShopStartQuietButton } from "../kit/step-buttons";
import { ShopStartBusyStep, ShopStartSentence, ShopStartStep } from "../kit/step-screen";
import type { ShopStartState } from "../records";
import { hasPublishingStarted, PUBLISH_FAILED, Publication } from "./publication";

/** Lets the user make the shop's site public. */
export function CapturePublish() {
  const goBack = useSafeBack();
  const shop = useShopStartState();
  const { publication, phase, isSending, requestError, failure } = usePublication(shop.data);
  const close = withImpact(goBack);

  if (phase === "publishing" || phase === "finishing") {
    return <ShopStartBusyStep title="در حال انتشار…" onClose={phase === "finishing" ? undefined : close} />;
  }
  if (phase === "failed") {
    // `requestError` comes first, because it belongs to the latest attempt: a retry whose request
    // fails leaves the phase at "failed" and the older `failure` in place. The constant covers a
    // server failure that came without a reason. `retry` publishes again, or just repeats the
    // switch if the shop is already public.
    return (
      <ShopStartStep
        onClose={close}
        icon={CircleAlert}
        text={requestError ?? failure ?? PUBLISH_FAILED}
        actions={
          <ShopStartPrimaryButton
            label="دوباره امتحان کن"
            loading={isSending}
            onPress={withImpact(publication.retry)}
          />
        }
      />
    );
  }
  if (!shop.data) {
    // Without data, an error has to be told from a first load that is still running. Once data
    // exists, a failed refetch does not lead here.
    if (!shop.isError) return <ShopStartBusyStep onClose={close} />;
    return (
      <ShopStartStep
        onClose={close}
        icon={CircleAlert}
        text="وضعیت فروشگاهت خوانده نشد. دوباره امتحان کن."
        actions={
          <ShopStartPrimaryButton
            label="دوباره امتحان کن"
            loading={shop.isFetching}
            onPress={withImpact(shop.refetch)}
          />
        }
      />
    );
  }
  const { canPublish, stage, products } = shop.data;
  // Missing permission wins over the stage: with `canPublish` false, the text about the owner
  // appears even in stage "site". With permission but in stage "building", the user is asked to
  // come back later.
  if (!canPublish || stage !== "site") {
    const text = canPublish
      ? "سایتت هنوز آماده نشده؛ کمی بعد دوباره سر بزن."
      : "فقط مالک فروشگاه می‌تواند منتشرش کند.";
    return <ShopStartStep onClose={close} icon={Globe} text={text} />;
  }
  return (
    <ShopStartStep
      onClose={close}
      icon={Globe}
      title="منتشر شود؟"
      actions={
        <>
          <ShopStartPrimaryButton
            label="منتشر کن"
            loading={isSending}
            onPress={withImpact(publication.publish)}
          />
          <ShopStartQuietButton label="هنوز نه" disabled={isSending} onPress={close} />
        </>
      }
    >
      <WhatIsPublished own={products.own} />
      {requestError ? (
        <Text accessibilityLiveRegion="polite" className="text-center text-danger-text">
          {requestError}
        </Text>
      ) : null}
    </ShopStartStep>
  );
}

/** Keeps a `Publication` while the screen is mounted. If publishing has already started, waits for it to finish. */
function usePublication(shop: ShopStartState | undefined) {
  const [publication] = useState(() => new Publication());
  const state = useStore(publication.state);
  // Applies just while this screen's own phase is "confirm". If the shop loads with stage
  // "publishing", the user sees the busy step although the store still says "confirm"; as soon as
  // the store moves to "finishing" or "failed", its phase counts again.
  const isFound = state.phase === "confirm" && shop !== undefined && hasPublishingStarted(shop);
  const phase = isFound ? "publishing" : state.phase;

  // Must stay above the effect that calls `follow`, because the polling loop ends at once unless
  // the publication is open. Closing it on unmount stops the polling and makes later state changes
  // be ignored.
  useEffect(() => {
    publication.open();
    return () => publication.close();
  }, [publication]);
  useEffect(() => {
    if (!isFound) return;
    // Called without the shop, since this copy may come from the cache; `follow` then loads a new
    // state first. The timer lets the cleanup cancel the call if the effect is undone right away.
    const timer = setTimeout(() => void publication.follow(), 0);
    return () => clearTimeout(timer);
  }, [isFound, publication]);
  useEffect(() => {
    if (phase !== "finishing") return;
    // The user cannot leave while the app switches the business.
    const back = BackHandler.addEventListener("hardwareBackPress", () => true);
    return () => back.remove();
  }, [phase]);

  return { ...state, phase, publication };
}

/**
 * `own` counts the user's own goods, without the samples. With 0, the text says that the design
 * goes public without goods, and the note about prices and stock is dropped.
 */
function WhatIsPublished({ own }: { own: number }) {
  if (own === 0) {
    return (
      <ShopStartSentence>
        هنوز کالای خودت را نیاورده‌ای؛ طرح سایتت بدون کالا منتشر می‌شود و کالاهای نمونه نمی‌آیند.
      </ShopStartSentence>
    );
  }
  return (
    <>
      <ShopStartSentence>
        {`${faNumber(own)} کالای خودت و طرح سایتت منتشر می‌شود؛ کالاهای نمونه نمی‌آیند.`}
      </ShopStartSentence>
      <ShopStartSentence>
        قیمت و موجودی کالاها را بعد از انتشار وارد می‌کنی؛ تا آن موقع روی سایت خریدنی نیستند.
      </ShopStartSentence>
    </>
  );
}
