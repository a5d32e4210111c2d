import { FadeIn, FadeInLeft, FadeInUp, ZoomIn } from "react-native-reanimated";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";

const { entrance } = MOTION_TIMING;

/** Entrance animations for the layers of a loading effect. `wait` is a delay in ms. */
export const fadesIn = FadeIn.duration(entrance).easing(BRAND_EASING);
export const dropsIn = (wait: number) => FadeInUp.delay(wait).duration(entrance).easing(BRAND_EASING);
export const zoomsIn = (wait: number) => ZoomIn.delay(wait).duration(entrance).easing(BRAND_EASING);
export const comesFromLeft = (wait: number) => FadeInLeft.delay(wait).duration(entrance).easing(BRAND_EASING);
