import X from "lucide-react-native/icons/x";
import { type ComponentProps, type ReactNode, useState } from "react";
import {
  type Insets,
  type LayoutChangeEvent,
  Pressable,
  type PressableProps,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  View,
  type ViewStyle,
} from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { AppButton } from "../app-button";
import { useAfterCorrection } from "../form/use-after-correction";
import { ICON_SIZE, Icon } from "../icon";
import { Text } from "../text";
import { useTheme } from "../theme/use-theme";

type MobileScreenHeaderProps = {
  title?: string;
  /** Takes the title's place. */
  centerContent?: ReactNode;
  leftAction?: ReactNode;
  rightAction?: ReactNode;
  titleStyle?: StyleProp<TextStyle>;
  containerStyle?: StyleProp<ViewStyle>;
  showBorder?: boolean;
  horizontalPadding?: number;
  bottomPadding?: number;
  contentHeight?: number;
  sideSlotWidth?: number;
  leftSlotWidth?: number;
};

/** The header of a pushed screen: a centred title between two slots. */
export function MobileScreenHeader({
  title,
  centerContent,
  leftAction,
  rightAction,
  titleStyle,
  containerStyle,
  showBorder = true,
  horizontalPadding = 16,
  bottomPadding = 12,
  contentHeight = 40,
  sideSlotWidth = 104,
  leftSlotWidth = sideSlotWidth,
}: MobileScreenHeaderProps) {
  const { colors } = useTheme();
  const topPadding = useSafeAreaInsets().top + 12;
  const row = {
    position: "absolute",
    top: topPadding,
    bottom: bottomPadding,
    justifyContent: "center",
  } as const;
  const [leftWidth, measureLeft] = useContentWidth(leftAction, leftSlotWidth);
  const [rightWidth, measureRight] = useContentWidth(rightAction, sideSlotWidth);
  return (
    <View
      style={[
        {
          paddingTop: topPadding,
          paddingBottom: bottomPadding,
          paddingHorizontal: horizontalPadding,
          minHeight: topPadding + bottomPadding + contentHeight,
          backgroundColor: colors.background,
        },
        showBorder && { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: colors.border },
        containerStyle,
      ]}
    >
      <View style={[row, { right: horizontalPadding, width: sideSlotWidth, alignItems: "flex-end" }]}>
        <View onLayout={measureRight}>{rightAction}</View>
      </View>
      <View style={[row, { left: horizontalPadding, width: leftSlotWidth, alignItems: "flex-start" }]}>
        <View onLayout={measureLeft}>{leftAction}</View>
      </View>
      <View
        pointerEvents="none"
        style={[
          row,
          styles.centre,
          { left: horizontalPadding + leftWidth + 8, right: horizontalPadding + rightWidth + 8 },
        ]}
      >
        <View style={[styles.balance, { flexBasis: Math.max(0, rightWidth - leftWidth) }]} />
        <View style={styles.title}>
          {centerContent ??
            (title ? (
              <Text
                accessibilityRole="header"
                numberOfLines={1}
                className="font-medium text-[16px] leading-[26px] text-center"
                style={titleStyle}
              >
                {title}
              </Text>
            ) : null)}
        </View>
        <View style={[styles.balance, { flexBasis: Math.max(0, leftWidth - rightWidth) }]} />
      </View>
    </View>
  );
}

/** Measures the content of a header slot, so that the title can use the rest of the slot. */
function useContentWidth(content: ReactNode, slotWidth: number) {
  const [width, setWidth] = useState(slotWidth);
  const measure = ({ nativeEvent }: LayoutChangeEvent) => setWidth(nativeEvent.layout.width);
  return [content ? width : 0, measure] as const;
}

type HeaderActionButtonProps = Pick<
  PressableProps,
  "onPress" | "onTouchStart" | "accessibilityLabel" | "aria-selected" | "disabled"
> & {
  children?: ReactNode;
  hitSlop?: number | Insets;
  style?: StyleProp<ViewStyle>;
};

/** An icon button of 40 × 40 points, mainly for headers. */
export function MobileScreenHeaderActionButton({
  children,
  disabled = false,
  hitSlop = 10,
  style,
  ...props
}: HeaderActionButtonProps) {
  return (
    <Pressable
      {...props}
      accessibilityRole="button"
      disabled={disabled}
      hitSlop={hitSlop}
      style={({ pressed }) => [styles.actionButton, { opacity: disabled ? 0.45 : pressed ? 0.7 : 1 }, style]}
    >
      {children}
    </Pressable>
  );
}

type HeaderPrimaryActionProps = Omit<
  ComponentProps<typeof AppButton>,
  "variant" | "size" | "className" | "loadingLabel"
> & { keepLabelWhileLoading?: boolean };

/** The filled text button of a screen's header, such as "ذخیره" in a form. */
export function MobileScreenHeaderPrimaryAction({
  keepLabelWhileLoading = false,
  onPress,
  ...button
}: HeaderPrimaryActionProps) {
  const press = useAfterCorrection(() => onPress?.());
  return (
    <AppButton
      {...button}
      onPress={press}
      loadingLabel={keepLabelWhileLoading ? button.label : undefined}
      className="min-h-10 rounded-lg"
    />
  );
}

type HeaderCloseActionProps = Pick<
  HeaderActionButtonProps,
  "onPress" | "accessibilityLabel" | "disabled" | "hitSlop" | "style"
> & { iconSize?: number };

export function MobileScreenHeaderCloseAction({ iconSize = ICON_SIZE.lg, ...props }: HeaderCloseActionProps) {
  return (
    <MobileScreenHeaderActionButton {...props}>
      <Icon as={X} size={iconSize} />
    </MobileScreenHeaderActionButton>
  );
}

const styles = StyleSheet.create({
  centre: { flexDirection: "row", alignItems: "center" },
  title: { flexShrink: 1, alignItems: "center" },
  // Keeps the title in the middle of the screen, but shrinks before a long title is truncated.
  balance: { flexShrink: 10_000 },
  actionButton: { width: 40, height: 40, alignItems: "center", justifyContent: "center" },
});
