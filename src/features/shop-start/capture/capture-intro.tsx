/*
 * Offers the camera as the next step, with two ways on. The main button pushes the camera route;
 * the quiet one tells the server that the prompt was dismissed and returns to the home route.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useRouter } from "expo-router";
import Camera from "lucide-react-native/icons/camera";
import { haptic, withImpact } from "@/ui/haptic";
import { shopStartKeys } from "../api";
import { ShopStartPrimaryButton, ShopStartQuietButton } from "../kit/step-buttons";
import { ShopStartStep } from "../kit/step-screen";
import { HOME_ROUTE } from "../landing-decision";
import { shopStartApi } from "../shop-start-api";

/** Invites the user to add products by photographing the shop's shelves. */
export function CaptureIntro() {
  const router = useRouter();
  const client = useQueryClient();
  const openCamera = withImpact(() => router.push("/capture/camera"));
  const putOff = () => {
    haptic.impact();
    // Not awaited, so a slow connection does not hold the user here. The queries are invalidated
    // after the server has accepted the dismissal; if the request fails, the cached data stays as
    // it was and no error is shown.
    shopStartApi
      .dismissCapturePrompt()
      .then(() => client.invalidateQueries({ queryKey: shopStartKeys.all }))
      .catch(() => {});
    router.dismissTo(HOME_ROUTE);
  };
  return (
    <ShopStartStep
      icon={Camera}
      title="از قفسه‌هایت عکس بگیر"
      text="از روی عکس‌ها کالاهایت را می‌سازم و روی سایتت می‌گذارم."
      actions={
        <>
          <ShopStartPrimaryButton label="دوربین را باز کن" onPress={openCamera} />
          <ShopStartQuietButton label="بعداً" onPress={putOff} />
        </>
      }
    />
  );
}
