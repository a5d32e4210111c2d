import Check from "lucide-react-native/icons/check";
import { Pressable, View } from "react-native";
import { faNumber } from "@/domain/text/fa-number";
import { CachedProductImage } from "@/records/products/cached-product-image";
import { withSelection } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { SideScroll } from "@/ui/side-scroll";
import { useTheme } from "@/ui/theme/use-theme";

export type VariantImage = { id: string; uri: string };

type EditorImagesProps = {
  images: VariantImage[];
  chosenIds: string[];
  onChange: (ids: string[]) => void;
  disabled: boolean;
};

/** Lets the user select the product's pictures that show this variant. They are saved in the order of selection. */
export function EditorImages({ images, chosenIds, onChange, disabled }: EditorImagesProps) {
  const { colors, isDark } = useTheme();
  const accent = isDark ? colors.link : colors.accent;
  return (
    <SideScroll gap={8} inset={0}>
      {images.map(({ id, uri }, index) => {
        const isChosen = chosenIds.includes(id);
        return (
          <Pressable
            key={id}
            role="checkbox"
            aria-label={`تصویر ${faNumber(index + 1)}`}
            aria-checked={isChosen}
            aria-disabled={disabled}
            disabled={disabled}
            onPress={withSelection(() =>
              onChange(isChosen ? chosenIds.filter((one) => one !== id) : [...chosenIds, id]),
            )}
            className="size-16 overflow-hidden rounded-xl bg-surface-secondary"
            style={{
              borderWidth: isChosen ? 2 : 1,
              borderColor: isChosen ? accent : colors.border,
              opacity: disabled ? 0.5 : 1,
            }}
          >
            <CachedProductImage uri={uri} contentFit="contain" />
            {isChosen ? (
              <View
                className="absolute top-0.5 right-0.5 size-5 items-center justify-center rounded-full"
                style={{ backgroundColor: accent }}
              >
                <Icon as={Check} size={12} strokeWidth={3} color="accentForeground" />
              </View>
            ) : null}
          </Pressable>
        );
      })}
    </SideScroll>
  );
}
