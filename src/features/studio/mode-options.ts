/*
 * Pairs operation types with a Persian label and an icon, in two fixed lists. They are kept apart
 * so that code offering a switch between operations can use the first alone, while a rail can add
 * the second. The order of the entries is the order of the arrays.
 */
import Images from "lucide-react-native/icons/images";
import Scissors from "lucide-react-native/icons/scissors";
import Share2 from "lucide-react-native/icons/share-2";
import Shirt from "lucide-react-native/icons/shirt";
import Sparkles from "lucide-react-native/icons/sparkles";
import User from "lucide-react-native/icons/user";
import type { StudioOperationType } from "@/domain/studio/operations";
import type { IconComponent } from "@/ui/icon";

/**
 * `value` is checked against the domain's type, so a misspelt operation fails to compile.
 */
type StudioModeOption = { value: StudioOperationType; label: string; icon: IconComponent };

/** The operations that the free editor can switch between. */
export const STUDIO_MODE_OPTIONS: readonly StudioModeOption[] = [
  { value: "REMOVE_BG", label: "حذف پس‌زمینه", icon: Scissors },
  { value: "PRODUCT_STAGING", label: "استیج محصول", icon: Sparkles },
  { value: "SOCIAL_CONTENT", label: "پست و استوری", icon: Share2 },
  { value: "BANNER_SLIDER", label: "بنر و اسلایدر", icon: Images },
  { value: "VIRTUAL_MODEL", label: "مدل مجازی", icon: User },
];

/** Operations shown in the editor's tool rail, although this app cannot start them. */
export const STUDIO_RAIL_EXTRA_OPERATIONS: readonly StudioModeOption[] = [
  { value: "GHOST_MANNEQUIN", label: "مانکن", icon: Shirt },
];
