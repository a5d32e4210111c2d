import type { Href } from "expo-router";
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { HeaderBackButton } from "@/ui/header/header-back-button";
import { Text } from "@/ui/text";
import { useSafeBack } from "@/ui/use-safe-back";

type OnlineOrderHeaderProps = {
  title: string;
  subtitle?: string;
  /** Where the back button leads if there is no previous screen, for example after a link was opened. */
  backTo: Href;
  /** Shown at the left end. */
  children?: ReactNode;
};

/** A header with its title next to the back button, to leave room for buttons and chips that have a label. */
export function OnlineOrderHeader({ title, subtitle, backTo, children }: OnlineOrderHeaderProps) {
  const goBack = useSafeBack(backTo);
  const topInset = useSafeAreaInsets().top;
  return (
    <View
      className="flex-row-reverse items-center gap-2 border-border bg-background px-4 pb-3"
      style={{ borderBottomWidth: StyleSheet.hairlineWidth, paddingTop: topInset + 12 }}
    >
      <HeaderBackButton onPress={goBack} />
      {/* The subtitle appears only after loading: the minimum height keeps the header from growing then. */}
      <View className="min-h-[42px] min-w-0 flex-1 justify-center">
        <Text
          accessibilityRole="header"
          numberOfLines={2}
          className="font-num-medium text-[16px] leading-[24px]"
        >
          {title}
        </Text>
        {subtitle ? (
          <Text numberOfLines={1} className="font-num text-[12px] leading-[18px] text-muted-foreground">
            {subtitle}
          </Text>
        ) : null}
      </View>
      {children}
    </View>
  );
}
