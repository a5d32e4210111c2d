/*
 * Shows the signed-in user's initial, full name and mobile number over a gradient, with fallback
 * text for each part that is missing.
 */
import { LinearGradient } from "expo-linear-gradient";
import { StyleSheet, View } from "react-native";
import { useAuth } from "@/core/session/auth-store";
import { Frosted } from "@/ui/frosted";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

export function ProfileCard() {
  const { user } = useAuth();
  const { accentSoft, surface } = useTheme().colors;
  const { firstName = "", lastName = "", mobile } = user ?? {};
  // Spreading the name splits it by code point, so a first character made of two UTF-16 units
  // stays whole; an empty name gives `undefined`, and so the fallback letter. The full name needs
  // both parts: "Sara" without a last name shows the general label, although the circle shows "S".
  return (
    <Frosted>
      <LinearGradient
        colors={[accentSoft, surface]}
        start={{ x: 0, y: 0 }}
        end={{ x: 1, y: 1 }}
        style={StyleSheet.absoluteFill}
      />
      <View className="items-center gap-1 px-4 py-6">
        <View className="mb-2 size-20 items-center justify-center rounded-full bg-accent">
          <Text className="text-center font-bold text-[28px] text-accent-foreground">
            {[...firstName][0] ?? "ک"}
          </Text>
        </View>
        <Text numberOfLines={1} className="text-center font-bold text-[17px]">
          {firstName && lastName ? `${firstName} ${lastName}` : "کاربر پارمل"}
        </Text>
        <Text className="text-center font-num text-[13px] text-muted-foreground">
          {mobile || "شماره موبایل"}
        </Text>
      </View>
    </Frosted>
  );
}
