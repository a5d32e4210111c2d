/*
 * Provides the shared page frame and the heading block of the onboarding screens. The page adds
 * the safe area to its padding and centres a column of limited width. The heading stands on its
 * own, so a screen with a different layout can use it without the page.
 */
import type { ReactNode } from "react";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { KeyboardAwareScrollView } from "@/ui/keyboard";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

type OnboardingPageProps = {
  children: ReactNode;
  /** Stays at the bottom of a page that is shorter than the screen. */
  footer?: ReactNode;
};

/** The layout of most onboarding screens: one scrollable column that keeps the focused field above the keyboard. */
export function OnboardingPage({ children, footer }: OnboardingPageProps) {
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  // The content container and the column both grow. On a tall screen the children take the spare
  // height and push the footer down; on a short one the page scrolls. With "handled", a tap on a
  // button works while the keyboard is open and does not merely close it.
  return (
    <KeyboardAwareScrollView
      // Keeps the button below the focused field visible, too.
      bottomOffset={96}
      keyboardShouldPersistTaps="handled"
      showsVerticalScrollIndicator={false}
      style={{ flex: 1, backgroundColor: colors.background }}
      contentContainerStyle={{
        flexGrow: 1,
        paddingTop: insets.top + 48,
        paddingBottom: insets.bottom + 24,
        paddingHorizontal: 20,
      }}
    >
      <View className="w-full max-w-[440px] grow self-center">
        <View className="grow gap-5">{children}</View>
        {footer ? <View className="pt-6">{footer}</View> : null}
      </View>
    </KeyboardAwareScrollView>
  );
}

type OnboardingHeadingProps = {
  icon: IconComponent;
  title: string;
  /**
   * When it is missing or empty, no text element is rendered, so no gap is left under the title.
   */
  line?: string;
  shape?: "circle" | "square";
};

export function OnboardingHeading({ icon, title, line, shape = "circle" }: OnboardingHeadingProps) {
  return (
    <View className="items-center gap-1">
      <View
        className={cn(
          "mb-3 size-16 items-center justify-center bg-accent-soft",
          shape === "circle" ? "rounded-full" : "rounded-2xl",
        )}
      >
        <Icon as={icon} size={ICON_SIZE.xl} color="accent" />
      </View>
      <Text accessibilityRole="header" className="font-bold text-[20px] text-center">
        {title}
      </Text>
      {line ? <Text className="text-center text-muted-foreground">{line}</Text> : null}
    </View>
  );
}
