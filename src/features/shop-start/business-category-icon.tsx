/*
 * Turns the icon name of a business category into a glyph and draws it. The lookup is also
 * exported by itself, for callers that need the component rather than a drawn icon. A name without
 * an entry ends in the store glyph, so a category can always be shown. To support another name,
 * import its glyph and add an entry to the map.
 */
import Baby from "lucide-react-native/icons/baby";
import BookOpen from "lucide-react-native/icons/book-open";
import Camera from "lucide-react-native/icons/camera";
import Car from "lucide-react-native/icons/car";
import Coffee from "lucide-react-native/icons/coffee";
import Dumbbell from "lucide-react-native/icons/dumbbell";
import Flower from "lucide-react-native/icons/flower";
import Footprints from "lucide-react-native/icons/footprints";
import Gem from "lucide-react-native/icons/gem";
import Gift from "lucide-react-native/icons/gift";
import Glasses from "lucide-react-native/icons/glasses";
import Hammer from "lucide-react-native/icons/hammer";
import HeartPulse from "lucide-react-native/icons/heart-pulse";
import Laptop from "lucide-react-native/icons/laptop";
import Music from "lucide-react-native/icons/music";
import Palette from "lucide-react-native/icons/palette";
import PawPrint from "lucide-react-native/icons/paw-print";
import Pill from "lucide-react-native/icons/pill";
import Plug from "lucide-react-native/icons/plug";
import Shapes from "lucide-react-native/icons/shapes";
import Shirt from "lucide-react-native/icons/shirt";
import ShoppingBag from "lucide-react-native/icons/shopping-bag";
import ShoppingBasket from "lucide-react-native/icons/shopping-basket";
import Smartphone from "lucide-react-native/icons/smartphone";
import Sofa from "lucide-react-native/icons/sofa";
import Sparkles from "lucide-react-native/icons/sparkles";
import Store from "lucide-react-native/icons/store";
import Utensils from "lucide-react-native/icons/utensils";
import Watch from "lucide-react-native/icons/watch";
import Wrench from "lucide-react-native/icons/wrench";
import type { ComponentProps } from "react";
import { Icon, type IconComponent } from "@/ui/icon";

/** The keys are the icon names that the server sends with its business categories. */
const GLYPHS = new Map<string | null | undefined, IconComponent>([
  ["store", Store],
  ["shirt", Shirt],
  ["shopping-bag", ShoppingBag],
  ["footprints", Footprints],
  ["watch", Watch],
  ["gem", Gem],
  ["sparkles", Sparkles],
  ["heart-pulse", HeartPulse],
  ["pill", Pill],
  ["sofa", Sofa],
  ["utensils", Utensils],
  ["laptop", Laptop],
  ["smartphone", Smartphone],
  ["baby", Baby],
  ["dumbbell", Dumbbell],
  ["shopping-basket", ShoppingBasket],
  ["coffee", Coffee],
  ["book-open", BookOpen],
  ["car", Car],
  ["wrench", Wrench],
  ["hammer", Hammer],
  ["gift", Gift],
  ["flower", Flower],
  ["paw-print", PawPrint],
  ["palette", Palette],
  ["camera", Camera],
  ["music", Music],
  ["glasses", Glasses],
  ["plug", Plug],
  ["shapes", Shapes],
]);

/**
 * "gem" gives `Gem`, while null, undefined and a name missing from the map, such as "rocket", give
 * `Store`. The map's key type admits null and undefined, so callers can pass an absent icon
 * without a check. A `Map` has no inherited names either, so "constructor" also falls back to
 * `Store`.
 */
export const businessCategoryGlyph = (icon?: string | null) => GLYPHS.get(icon) ?? Store;

/**
 * `as` is taken out because the component sets it from `icon`; size, colour and the other
 * properties of `Icon` stay available.
 */
type BusinessCategoryIconProps = Omit<ComponentProps<typeof Icon>, "as"> & { icon?: string | null };

export function BusinessCategoryIcon({ icon, ...props }: BusinessCategoryIconProps) {
  // `icon` was separated from `props` above, so the name itself is not handed to `Icon`, only the
  // glyph found for it.
  return <Icon as={businessCategoryGlyph(icon)} {...props} />;
}
