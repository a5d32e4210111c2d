import CircleAlert from "lucide-react-native/icons/circle-alert";
import Globe from "lucide-react-native/icons/globe";
import { type ReactNode, useEffect, useState } from "react";
import { ActivityIndicator, BackHandler, View } from "react-native";
import { useStore } from "zustand";
import { faNumber } from "@/domain/text/fa-number";
import { haptic } from "@/ui/haptic";
import { MobileScreenHeader, MobileScreenHeaderCloseAction } from "@/ui/header/screen-header";
import type { IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { useSafeBack } from "@/ui/use-safe-back";
import { useShopStartState } from "../api";
import { ShopStartPrimaryButton, ShopStartQuietButton } from "../kit/step-buttons";
import { ShopStartHeroIcon, ShopStartScreen, ShopStartSentence, ShopStartTitle } from "../kit/step-screen";
import type { ShopStartState } from "../records";
import { isUnderWay, PUBLISH_FAILED, Publication } from "./publication";

/** Makes the shop's site public. */
export function CapturePublish() {
  const goBack = useSafeBack();
  const shop = useShopStartState();
  const { publication, phase, isSending, requestError, failure } = usePublication(shop.data);
  const press = (action: () => unknown) => () => {
    haptic.impact();
    void action();
  };
  const close = press(goBack);

  if (phase === "publishing" || phase === "finishing") {
    return <Waiting text="در حال انتشار…" onClose={phase === "finishing" ? undefined : close} />;
  }
  if (phase === "failed") {
    return (
      <Step
        onClose={close}
        icon={CircleAlert}
        text={requestError ?? failure ?? PUBLISH_FAILED}
        actions={
          <ShopStartPrimaryButton
            label="دوباره امتحان کن"
            loading={isSending}
            onPress={press(publication.retry)}
          />
        }
      />
    );
  }
  if (!shop.data) {
    if (!shop.isError) return <Waiting onClose={close} />;
    return (
      <Step
        onClose={close}
        icon={CircleAlert}
        text="وضعیت فروشگاهت خوانده نشد. دوباره امتحان کن."
        actions={
          <ShopStartPrimaryButton
            label="دوباره امتحان کن"
            loading={shop.isFetching}
            onPress={press(shop.refetch)}
          />
        }
      />
    );
  }
  const { canPublish, stage, products } = shop.data;
  if (!canPublish || stage !== "site") {
    const text = canPublish
      ? "سایتت هنوز آماده نشده؛ کمی بعد دوباره سر بزن."
      : "فقط مالک فروشگاه می‌تواند منتشرش کند.";
    return <Step onClose={close} icon={Globe} text={text} />;
  }
  return (
    <Step
      onClose={close}
      icon={Globe}
      title="منتشر شود؟"
      actions={
        <>
          <ShopStartPrimaryButton label="منتشر کن" loading={isSending} onPress={press(publication.publish)} />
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
    </Step>
  );
}

/** Lasts as long as the screen; a publication that was begun elsewhere is followed too. */
function usePublication(shop: ShopStartState | undefined) {
  const [publication] = useState(() => new Publication());
  const state = useStore(publication.state);
  const isFound = state.phase === "confirm" && shop !== undefined && isUnderWay(shop);
  const phase = isFound ? "publishing" : state.phase;

  useEffect(() => {
    publication.open();
    return () => publication.close();
  }, [publication]);
  useEffect(() => {
    if (!isFound) return;
    const timer = setTimeout(() => void publication.follow(), 0);
    return () => clearTimeout(timer);
  }, [isFound, publication]);
  useEffect(() => {
    if (phase !== "finishing") return;
    // Nobody can leave while the app changes the business.
    const back = BackHandler.addEventListener("hardwareBackPress", () => true);
    return () => back.remove();
  }, [phase]);

  return { ...state, phase, publication };
}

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

function Waiting({ text, onClose }: { text?: string; onClose?: () => void }) {
  const { colors } = useTheme();
  return (
    <Step onClose={onClose}>
      <View accessibilityLiveRegion="polite" className="items-center gap-3">
        <ActivityIndicator size="small" color={colors.accent} />
        {text ? <ShopStartTitle>{text}</ShopStartTitle> : null}
      </View>
    </Step>
  );
}

type StepProps = {
  /** Without it nobody can leave. */
  onClose?: () => void;
  icon?: IconComponent;
  title?: string;
  text?: string;
  actions?: ReactNode;
  children?: ReactNode;
};

const Step = ({ onClose, icon, title, text, actions, children }: StepProps) => (
  <ShopStartScreen
    actions={actions}
    header={
      onClose ? (
        <MobileScreenHeader
          showBorder={false}
          rightAction={<MobileScreenHeaderCloseAction accessibilityLabel="بستن" onPress={onClose} />}
        />
      ) : undefined
    }
  >
    {icon ? <ShopStartHeroIcon icon={icon} /> : null}
    {title ? <ShopStartTitle>{title}</ShopStartTitle> : null}
    {text ? <ShopStartSentence>{text}</ShopStartSentence> : null}
    {children}
  </ShopStartScreen>
);
