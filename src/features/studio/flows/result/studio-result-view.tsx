import { View } from "react-native";
import Animated, { FadeInUp } from "react-native-reanimated";
import type { IconComponent } from "@/ui/icon";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";
import { ResultActions } from "./result-actions";
import { ResultPicture } from "./result-picture";
import { type RecipeRow, ResultRecipe } from "./result-recipe";
import { type ResultVariant, ResultVariants } from "./result-variants";

export type StudioResultAction = {
  key: string;
  label: string;
  icon: IconComponent;
  onPress: () => void;
  disabled?: boolean;
  loading?: boolean;
};

type StudioResultViewProps = {
  imageUrl: string;
  /** Shown until the picture has loaded, for example a small version of it. */
  previewUrl?: string | null;
  /** The photo that the picture was made from. */
  beforeUrl?: string | null;
  /** Width divided by height. */
  aspectRatio?: number;
  variants?: readonly ResultVariant[];
  selectedVariant?: string | null;
  onSelectVariant?: (key: string) => void;
  actions: readonly StudioResultAction[];
  recipe: readonly RecipeRow[];
};

/** A finished picture with its other versions, the actions for it, and what it was made from. */
export function StudioResultView({
  variants = [],
  selectedVariant,
  onSelectVariant,
  actions,
  recipe,
  ...picture
}: StudioResultViewProps) {
  return (
    <View className="items-center gap-4 px-5">
      <ResultPicture {...picture} />
      {variants.length > 1 ? (
        <Animated.View entering={arrivesAfter(1)}>
          <ResultVariants variants={variants} selected={selectedVariant} onSelect={onSelectVariant} />
        </Animated.View>
      ) : null}
      <Animated.View entering={arrivesAfter(1)} className="w-full">
        <ResultActions actions={actions} />
      </Animated.View>
      {recipe.length > 0 ? (
        <Animated.View entering={arrivesAfter(2)} className="w-full">
          <ResultRecipe rows={recipe} />
        </Animated.View>
      ) : null}
    </View>
  );
}

const arrivesAfter = (steps: number) =>
  FadeInUp.delay(steps * MOTION_TIMING.micro)
    .duration(MOTION_TIMING.entrance)
    .easing(BRAND_EASING);
