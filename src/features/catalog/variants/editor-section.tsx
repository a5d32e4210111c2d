import type { ReactNode } from "react";
import { View } from "react-native";
import { Text } from "@/ui/text";

/** A titled group of fields in the variant editor. */
export function EditorSection({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View className="gap-3">
      <Text className="font-bold text-[15px]">{title}</Text>
      {children}
    </View>
  );
}
