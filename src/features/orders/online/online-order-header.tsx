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
  /** Where the way back leads when nothing lies below. */
  backTo: Href;
  /** At the left end. */
  children?: ReactNode;
};

/** Its title stands beside the way back, to leave room for what has a label of its own. */
export function OnlineOrderHeader({ title, subtitle, backTo, children }: OnlineOrderHeaderProps) {
  const goBack = useSafeBack(backTo);
  const topInset = useSafeAreaInsets().top;
  return (
    <View
      className="flex-row-reverse items-center gap-2 border-border bg-background px-4 pb-3"
      style={{ borderBottomWidth: StyleSheet.hairlineWidth, paddingTop: topInset + 12 }}
    >
      <HeaderBackButton onPress={goBack} />
      {/* As high with its second line, which comes later, as without. */}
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
