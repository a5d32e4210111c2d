import { type BottomSheetBackgroundProps, BottomSheetHandle } from "@gorhom/bottom-sheet";
import { BottomSheet } from "heroui-native/bottom-sheet";
import { FieldError } from "heroui-native/field-error";
import { TextField } from "heroui-native/text-field";
import X from "lucide-react-native/icons/x";
import { type ComponentProps, createContext, type ReactNode, useEffect, useRef, useState } from "react";
import {
  Animated,
  type ColorValue,
  Modal,
  type ModalProps,
  Platform,
  Pressable,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  View,
  type ViewStyle,
} from "react-native";
import { cn } from "../cn";
import { MOBILE_FORM_CONTROL_METRICS } from "../form/form-control";
import { Icon } from "../icon";
import { FirstFocus } from "../page-behind";
import { useReadFirst } from "../screen-reader";
import { CoverAfterClose, SecondTapCover } from "../second-tap-cover";
import { Text } from "../text";
import { FONT } from "../theme/fonts";
import {
  FAST_BOTTOM_SHEET_TIMING_CONFIG,
  FAST_OVERLAY_NATIVE_ENTER_EASING,
  FAST_OVERLAY_NATIVE_EXIT_EASING,
  FAST_OVERLAY_TIMING,
} from "../theme/motion";
import { useTheme } from "../theme/use-theme";
import { WindowToasts } from "../toast";
import { keepWindow, useWindow } from "../windows";

/** The maximum height of an `AppSheet`. Some other sheets use it as their height. */
export const MOBILE_SHEET_HEIGHT = "80%";
export const MOBILE_SHEET_LAYOUT = {
  snapPoints: [MOBILE_SHEET_HEIGHT],
  enableDynamicSizing: false,
  enableOverDrag: false,
  // Otherwise the library adds padding for dragging too far, which pushes the end of the content out of sight.
  overDragResistanceFactor: 0,
};

type BottomSheetHeaderProps = {
  title?: string;
  titleContent?: ReactNode;
  onClose?: () => void;
  /** Takes the place of the built-in primary button. */
  primaryAction?: ReactNode;
  primaryLabel?: string;
  onPrimaryPress?: () => void;
  primaryDisabled?: boolean;
  primaryAccessibilityLabel?: string;
  showBorder?: boolean;
};

/** The title bar of a sheet: close at the right, the main action at the left. */
export function BottomSheetHeader({
  title,
  titleContent,
  onClose,
  primaryAction,
  primaryLabel,
  onPrimaryPress,
  primaryDisabled = false,
  primaryAccessibilityLabel = primaryLabel,
  showBorder = false,
}: BottomSheetHeaderProps) {
  const { colors, isDark } = useTheme();
  const titleRef = useReadFirst();
  const primaryColor = primaryDisabled ? colors.mutedForeground : isDark ? colors.link : colors.accent;
  return (
    <View style={[styles.header, showBorder && { borderBottomWidth: 1, borderBottomColor: colors.border }]}>
      <View pointerEvents="box-none" style={styles.headerRight}>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="بستن شیت"
          hitSlop={8}
          onPress={onClose}
          style={styles.closeButton}
        >
          <Icon as={X} color="mutedForeground" />
        </Pressable>
      </View>
      <View pointerEvents={titleContent ? "box-none" : "none"} style={styles.headerCenter}>
        {titleContent ?? (
          <Text
            ref={titleRef}
            accessibilityRole="header"
            numberOfLines={1}
            className="font-medium text-[15px] leading-[24px] text-center"
          >
            {title}
          </Text>
        )}
      </View>
      <View pointerEvents="box-none" style={styles.headerLeft}>
        {primaryAction ??
          (primaryLabel === undefined ? null : (
            <Pressable
              accessibilityRole="button"
              accessibilityLabel={primaryAccessibilityLabel}
              disabled={primaryDisabled}
              hitSlop={8}
              onPress={onPrimaryPress}
              style={styles.primaryAction}
            >
              <Text className="font-medium text-[14px] leading-[22px]" style={{ color: primaryColor }}>
                {primaryLabel}
              </Text>
            </Pressable>
          ))}
      </View>
    </View>
  );
}

function SilentHandle(props: ComponentProps<typeof BottomSheetHandle>) {
  const { colors } = useTheme();
  return (
    <BottomSheetHandle
      {...props}
      indicatorStyle={{ backgroundColor: colors.mutedForeground }}
      accessible={false}
      accessibilityRole={null}
      accessibilityLabel={null}
      accessibilityHint={null}
    />
  );
}

/** Replaces the sheet library's handle and background, which a screen reader would announce in English. */
export const SILENT_FRAME = {
  accessibilityRole: null,
  accessibilityLabel: null,
  handleComponent: SilentHandle,
  backgroundComponent: ({ style, pointerEvents }: BottomSheetBackgroundProps) => (
    <View style={style} pointerEvents={pointerEvents} />
  ),
};

/** The panel of a sheet, with the app's size and animation timing. */
export function ScrollableSheetContent({
  contentContainerClassName,
  accessible = false,
  ...props
}: ComponentProps<typeof BottomSheet.Content>) {
  return (
    <BottomSheet.Content
      animationConfigs={FAST_BOTTOM_SHEET_TIMING_CONFIG}
      accessible={accessible}
      {...SILENT_FRAME}
      {...MOBILE_SHEET_LAYOUT}
      {...props}
      contentContainerClassName={cn("h-full", contentContainerClassName)}
      contentContainerProps={{
        ...props.contentContainerProps,
        style: [SHEET_BODY, props.contentContainerProps?.style],
      }}
    />
  );
}

// The header and the scroll view bring their own padding.
const SHEET_BODY = { padding: 0, paddingTop: 4, paddingBottom: 0 };

type SheetFieldProps = { label: string; error?: string; children?: ReactNode; className?: string };

/** The label of the `SheetField` around an input, which a screen reader announces for the input. */
export const SheetFieldLabelContext = createContext<string | undefined>(undefined);

/**
 * Tells the `AppSheet` around an input whether something was typed or recorded. Without an `AppSheet`, calls
 * `keepWindow`.
 */
export const TellTyping = createContext<(wasTypedIn: boolean) => void>(keepWindow);

export function SheetField({ label, error, children, className }: SheetFieldProps) {
  return (
    <TextField isInvalid={Boolean(error)} className={className}>
      <Text className="w-full text-[13px] leading-[20px] text-muted-foreground">{label}</Text>
      <SheetFieldLabelContext value={label}>{children}</SheetFieldLabelContext>
      {error ? (
        <FieldError>
          <Text className="w-full text-[12px] leading-[18px] text-danger-text">{error}</Text>
        </FieldError>
      ) : null}
    </TextField>
  );
}

/** Fields side by side, the first at the right. */
export function SheetFieldRow({ children }: { children: ReactNode }) {
  return <View className="flex-row-reverse gap-3">{children}</View>;
}

export function useSheetInputStyle(invalid = false): TextStyle {
  const { colors } = useTheme();
  return {
    minHeight: 44,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: invalid ? colors.danger : colors.border,
    borderRadius: 12,
    paddingHorizontal: 12,
    paddingVertical: 8,
    backgroundColor: colors.surface2,
    color: colors.foreground,
    fontFamily: FONT.regular,
    fontSize: 14,
    lineHeight: 22,
    textAlign: "right",
    writingDirection: "rtl",
    outlineStyle: "solid",
    outlineWidth: 0,
  };
}

export function useSheetNumberStyle() {
  const { colors } = useTheme();
  return {
    ...MOBILE_FORM_CONTROL_METRICS,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.border,
    backgroundColor: colors.surface,
  };
}

type FastModalProps = {
  visible: boolean;
  onRequestClose?: () => void;
  children?: ReactNode;
  variant?: "center" | "bottom" | "fullscreen";
  statusBarTranslucent?: boolean;
  presentationStyle?: ModalProps["presentationStyle"];
  dismissOnBackdropPress?: boolean;
  backdropOpacity?: number;
  backdropColor?: ColorValue;
  containerStyle?: StyleProp<ViewStyle>;
  contentStyle?: StyleProp<ViewStyle>;
};

const MODAL_MOTION = {
  center: { rise: 10, scale: 0.96 },
  bottom: { rise: 32, scale: 1 },
  fullscreen: { rise: 22, scale: 0.995 },
};

/** A native modal over a dimmed backdrop; unmounts only after its exit animation. */
export function FastModal(props: FastModalProps) {
  return (
    <>
      <FadingModal {...props} />
      <CoverAfterClose isOpen={props.visible} />
    </>
  );
}

function FadingModal({
  visible,
  onRequestClose,
  children,
  variant = "center",
  statusBarTranslucent,
  presentationStyle,
  dismissOnBackdropPress = false,
  backdropOpacity = 0.5,
  backdropColor = "#000000",
  containerStyle,
  contentStyle,
}: FastModalProps) {
  const [isMounted, setIsMounted] = useState(visible);
  const progress = useRef(new Animated.Value(visible ? 1 : 0)).current;
  useWindow(visible, () => onRequestClose?.());

  useEffect(() => {
    if (visible) setIsMounted(true);
    const animation = Animated.timing(progress, {
      toValue: visible ? 1 : 0,
      duration: visible ? FAST_OVERLAY_TIMING.enter : FAST_OVERLAY_TIMING.exit,
      easing: visible ? FAST_OVERLAY_NATIVE_ENTER_EASING : FAST_OVERLAY_NATIVE_EXIT_EASING,
      useNativeDriver: Platform.OS !== "web",
    });
    animation.start(({ finished }) => {
      if (finished && !visible) setIsMounted(false);
    });
    return () => animation.stop();
  }, [visible, progress]);

  if (!isMounted) return null;
  const { rise, scale } = MODAL_MOTION[variant];
  const between = (from: number, to: number) =>
    progress.interpolate({ inputRange: [0, 1], outputRange: [from, to] });
  return (
    <Modal
      transparent
      visible
      animationType="none"
      onRequestClose={onRequestClose}
      statusBarTranslucent={statusBarTranslucent}
      presentationStyle={presentationStyle}
    >
      <View style={[styles.modalWindow, containerStyle]}>
        <FirstFocus />
        <Animated.View
          pointerEvents="none"
          style={[
            StyleSheet.absoluteFill,
            { backgroundColor: backdropColor, opacity: between(0, backdropOpacity) },
          ]}
        />
        {dismissOnBackdropPress ? (
          <Pressable accessible={false} style={StyleSheet.absoluteFill} onPress={onRequestClose} />
        ) : null}
        <Animated.View
          pointerEvents="box-none"
          style={[
            styles.modalContent,
            modalPlacement[variant],
            {
              opacity: progress,
              transform: [{ translateY: between(rise, 0) }, { scale: between(scale, 1) }],
            },
            contentStyle,
          ]}
        >
          {children}
        </Animated.View>
        <SecondTapCover key={String(visible)} />
        <WindowToasts />
      </View>
    </Modal>
  );
}

const modalPlacement = StyleSheet.create({
  center: { alignItems: "center", justifyContent: "center", paddingHorizontal: 16, paddingVertical: 24 },
  bottom: { justifyContent: "flex-end" },
  fullscreen: {},
});

const styles = StyleSheet.create({
  header: { minHeight: 48, paddingHorizontal: 20, justifyContent: "center" },
  headerLeft: { minHeight: 40, alignItems: "flex-start", justifyContent: "center", paddingRight: 52 },
  headerCenter: {
    position: "absolute",
    top: 0,
    bottom: 0,
    left: 72,
    right: 72,
    alignItems: "center",
    justifyContent: "center",
  },
  headerRight: { position: "absolute", top: 0, bottom: 0, right: 20, justifyContent: "center" },
  primaryAction: { minWidth: 40, minHeight: 40, justifyContent: "center" },
  // 40 points to tap; the negative margin keeps the icon where a 32-point button would have it.
  closeButton: { width: 40, height: 40, marginRight: -4, alignItems: "center", justifyContent: "center" },
  modalWindow: { flex: 1 },
  modalContent: { flex: 1 },
});
