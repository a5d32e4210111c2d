import type { ReactNode } from "react";
import { ScrollView, type StyleProp, View, type ViewStyle } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";

type ShopStartScreenProps = {
  children: ReactNode;
  /** The buttons, one below the other. */
  actions?: ReactNode;
  header?: ReactNode;
  style?: StyleProp<ViewStyle>;
};

/** One step of a shop's start: an icon, a sentence or two, and what can be done. */
export function ShopStartScreen({ children, actions, header, style }: ShopStartScreenProps) {
  const { top, bottom } = useSafeAreaInsets();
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
      <View className="gap-2 px-5" style={{ paddingBottom: bottom + 16 }}>
        {actions}
      </View>
    </View>
  );
}

export const ShopStartHeroIcon = ({ icon }: { icon: IconComponent }) => (
  <View className="mb-2 size-[72px] items-center justify-center rounded-[24px] bg-accent-soft">
    <Icon as={icon} size={ICON_SIZE.xl} color="accentSoftForeground" />
  </View>
);

export const ShopStartTitle = ({ children }: { children: ReactNode }) => (
  <Text accessibilityRole="header" className="text-center font-bold text-[20px]">
    {children}
  </Text>
);

export const ShopStartSentence = ({ children }: { children: ReactNode }) => (
  <Text className="text-center text-[15px] text-muted-foreground">{children}</Text>
);
