import type { Href } from "expo-router";
import { useState } from "react";
import { View } from "react-native";
import { HeaderBackButton } from "@/ui/header/header-back-button";
import { MobileScreenHeader } from "@/ui/header/screen-header";
import { Text } from "@/ui/text";
import { useSafeBack } from "@/ui/use-safe-back";

type MoneyScreenHeaderProps = {
  title: string;
  /** A second line, such as the total of the list. */
  summary?: string;
  /** Where the back button leads if there is no previous screen. */
  backTo?: Href;
};

/** Height of title and summary. Reserved from the start, because the summary loads later. */
const TWO_LINES = 42;

/** The header of the screens for money that customers owe or have paid in advance. */
export function MoneyScreenHeader({ title, summary, backTo = "/(tabs)/orders" }: MoneyScreenHeaderProps) {
  const goBack = useSafeBack(backTo);
  const [height, setHeight] = useState(0);
  return (
    <MobileScreenHeader
      sideSlotWidth={44}
      contentHeight={Math.max(TWO_LINES, height)}
      rightAction={<HeaderBackButton onPress={goBack} />}
      centerContent={
        <View className="items-center" onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}>
          <Text
            accessibilityRole="header"
            numberOfLines={1}
            className="font-medium text-[16px] leading-[24px]"
          >
            {title}
          </Text>
          {summary ? (
            // The summary may wrap, because a truncated amount would read as a different amount.
            <Text className="text-center font-num text-[12px] leading-[18px] text-muted-foreground">
              {summary}
            </Text>
          ) : null}
        </View>
      }
    />
  );
}
