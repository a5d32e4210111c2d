/*
 * Turns slide records into slides that can be pressed. A table links each action name to the
 * operation it needs, an icon and the opening it triggers. A slide appears only if its action is
 * in the table and that operation is live.
 */
import Images from "lucide-react-native/icons/images";
import Shirt from "lucide-react-native/icons/shirt";
import Smartphone from "lucide-react-native/icons/smartphone";
import Sparkles from "lucide-react-native/icons/sparkles";
import Square from "lucide-react-native/icons/square";
import type { StudioOperationType } from "@/domain/studio/operations";
import type { IconComponent } from "@/ui/icon";
import type { StudioHomeSlide } from "../samples/presets";
import type { StudioSlide } from "./studio-home-slider";
import type { StudioOpenings } from "./use-studio-openings";

type SlideAction = {
  operation: StudioOperationType;
  icon: IconComponent;
  press: (open: StudioOpenings) => void;
};

/**
 * STORY and POST share one operation, so they appear and disappear together. A new action needs an
 * entry here before its slides show.
 */
const ACTIONS = new Map<string, SlideAction>([
  ["STORY", { operation: "SOCIAL_CONTENT", icon: Smartphone, press: (open) => open.social("STORY") }],
  ["POST", { operation: "SOCIAL_CONTENT", icon: Square, press: (open) => open.social("POST") }],
  ["BANNER_SLIDER", { operation: "BANNER_SLIDER", icon: Images, press: (open) => open.banner() }],
  [
    "PRODUCT_STAGING",
    { operation: "PRODUCT_STAGING", icon: Sparkles, press: (open) => open.tool("PRODUCT_STAGING") },
  ],
  ["VIRTUAL_MODEL", { operation: "VIRTUAL_MODEL", icon: Shirt, press: (open) => open.tool("VIRTUAL_MODEL") }],
]);

/** Returns the slides to show, without those whose action this app does not know, or whose tool cannot be used. */
export function studioHomeSlides(
  slides: readonly StudioHomeSlide[],
  isLive: (operation: StudioOperationType) => boolean,
  open: StudioOpenings,
): StudioSlide[] {
  // `flatMap` filters and converts in one pass: an empty array drops the slide, and the order of
  // the rest is kept.
  return slides.flatMap(({ id, title, imageUrl, action }) => {
    const known = ACTIONS.get(action);
    if (!known || !isLive(known.operation)) return [];
    // `press` runs on the tap, not while the list is built.
    return [{ id, title, icon: known.icon, image: imageUrl, onPress: () => known.press(open) }];
  });
}
