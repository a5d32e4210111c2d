/*
 * Builds the setup screens in layers. `ShopStartScreen` places a header, scrolling content and a
 * fixed area for buttons; `ShopStartStep` fills that frame with an optional close button, icon and
 * texts. `ShopStartBusyStep` is in turn a step whose whole content is passed as children. A change
 * to the frame therefore reaches the steps built on it.
 */
import type { ReactNode } from "react";
import { ActivityIndicator, ScrollView, type StyleProp, View, type ViewStyle } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { MobileScreenHeader, MobileScreenHeaderCloseAction } from "@/ui/header/screen-header";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { useDoubleTapGuard } from "@/ui/use-double-tap-guard";

type ShopStartScreenProps = {
  children: ReactNode;
  /** The buttons, one below the other. */
  actions?: ReactNode;
  /**
   * Replaces the spacer that has the height of the top inset, so a header must keep clear of the
   * status bar itself.
   */
  header?: ReactNode;
  /**
   * Applies to the outermost view, behind the header, content and buttons alike.
   */
  style?: StyleProp<ViewStyle>;
};

/** The layout of a step: its content in the middle, its buttons at the bottom. */
export function ShopStartScreen({ children, actions, header, style }: ShopStartScreenProps) {
  const { top, bottom } = useSafeAreaInsets();
  // Goes on the button area only, so the guard affects neither the close button nor scrolling.
  const pointerEvents = useDoubleTapGuard();
  // The content container grows to the height of the scroll view, which centres short content,
  // while longer content scrolls. The buttons stay outside it and keep 16 px above the bottom
  // inset: an inset of 34 gives a padding of 50.
  return (
    <View className="flex-1 bg-background" style={style}>
      {header ?? <View style={{ height: top }} />}
      <ScrollView
        className="flex-1"
        contentContainerClassName="grow items-center justify-center gap-2.5 px-8 pb-4"
        alwaysBounceVertical={false}
      >
        {children}
      </ScrollView>
      <View pointerEvents={pointerEvents} className="gap-2 px-5" style={{ paddingBottom: bottom + 16 }}>
        {actions}
      </View>
    </View>
  );
}

/**
 * `title`, `text` and `icon` are tested for truthiness, so an empty string leaves no blank line.
 * Without `onClose` there is no header, and the screen falls back to its spacer.
 */
type ShopStartStepProps = Pick<ShopStartScreenProps, "actions"> & {
  /** Puts a close button at the top. */
  onClose?: () => void;
  icon?: IconComponent;
  title?: string;
  text?: string;
  children?: ReactNode;
};

/** One step of setting up a shop: an icon, a title, a sentence and buttons, all optional. */
export const ShopStartStep = ({ onClose, icon, title, text, actions, children }: ShopStartStepProps) => (
  <ShopStartScreen
    actions={actions}
    header={
      onClose ? (
        <MobileScreenHeader
          showBorder={false}
          rightAction={<MobileScreenHeaderCloseAction accessibilityLabel="بستن" onPress={onClose} />}
        />
      ) : undefined
    }
  >
    {icon ? <ShopStartHeroIcon icon={icon} /> : null}
    {title ? <ShopStartTitle>{title}</ShopStartTitle> : null}
    {text ? <ShopStartSentence>{text}</ShopStartSentence> : null}
    {children}
  </ShopStartScreen>
);

/** A step with a spinner, shown while the app waits for the server. */
export function ShopStartBusyStep({
  onClose,
  title,
  text,
  children,
}: Omit<ShopStartStepProps, "icon" | "actions">) {
  // Title and text are not handed to `ShopStartStep`, which would draw them above the children.
  // Drawn here, they come below the photos and the spinner, and lie inside the live region, so
  // that a screen reader can announce a change without interrupting.
  const { colors } = useTheme();
  return (
    <ShopStartStep onClose={onClose}>
      <View accessibilityLiveRegion="polite" className="items-center gap-3">
        {children}
        <ActivityIndicator size="small" color={colors.accent} />
        {title ? <ShopStartTitle>{title}</ShopStartTitle> : null}
        {text ? <ShopStartSentence>{text}</ShopStartSentence> : null}
      </View>
    </ShopStartStep>
  );
}

const ShopStartHeroIcon = ({ icon }: { icon: IconComponent }) => (
  <View className="mb-2 size-[72px] items-center justify-center rounded-[24px] bg-accent-soft">
    <Icon as={icon} size={ICON_SIZE.xl} color="accentSoftForeground" />
  </View>
);

/**
 * The header role lets screen readers present the title as a heading.
 */
export const ShopStartTitle = ({ children }: { children: ReactNode }) => (
  <Text accessibilityRole="header" className="text-center font-bold text-[20px]">
    {children}
  </Text>
);

export const ShopStartSentence = ({ children }: { children: ReactNode }) => (
  <Text className="text-center text-[15px] text-muted-foreground">{children}</Text>
);
