import { useQueryClient } from "@tanstack/react-query";
import { useRouter } from "expo-router";
import Camera from "lucide-react-native/icons/camera";
import { haptic } from "@/ui/haptic";
import { shopStartKeys } from "../api";
import { ShopStartPrimaryButton, ShopStartQuietButton } from "../kit/step-buttons";
import { ShopStartHeroIcon, ShopStartScreen, ShopStartSentence, ShopStartTitle } from "../kit/step-screen";
import { HOME_ROUTE } from "../landing-decision";
import { shopStartApi } from "../shop-start-api";

/** Invites the shop to bring its products by photographing the shelves. */
export function CaptureIntro() {
  const router = useRouter();
  const client = useQueryClient();
  const openCamera = () => {
    haptic.impact();
    router.push("/capture/camera");
  };
  const putOff = () => {
    haptic.impact();
    shopStartApi
      .dismissCapturePrompt()
      .then(() => client.invalidateQueries({ queryKey: shopStartKeys.all }))
      .catch(() => {});
    router.dismissTo(HOME_ROUTE);
  };
  return (
    <ShopStartScreen
      actions={
        <>
          <ShopStartPrimaryButton label="دوربین را باز کن" onPress={openCamera} />
          <ShopStartQuietButton label="بعداً" onPress={putOff} />
        </>
      }
    >
      <ShopStartHeroIcon icon={Camera} />
      <ShopStartTitle>از قفسه‌هایت عکس بگیر</ShopStartTitle>
      <ShopStartSentence>از روی عکس‌ها کالاهایت را می‌سازم و روی سایتت می‌گذارم.</ShopStartSentence>
    </ShopStartScreen>
  );
}
