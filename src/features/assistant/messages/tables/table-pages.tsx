import { Pressable, View } from "react-native";
import { Text } from "@/ui/text";

type TablePagesProps = { from: number; to: number; total: number; onMove: (step: 1 | -1) => void };

export const TablePages = ({ from, to, total, onMove }: TablePagesProps) => (
  <View className="flex-row-reverse items-center justify-between border-border border-t bg-surface px-2">
    <PageButton label="قبلی" disabled={from === 1} onPress={() => onMove(-1)} />
    <Text className="text-[12px] text-muted-foreground">{`${from} تا ${to} از ${total}`}</Text>
    <PageButton label="بعدی" disabled={to === total} onPress={() => onMove(1)} />
  </View>
);

type PageButtonProps = { label: string; disabled: boolean; onPress: () => void };

const PageButton = ({ label, disabled, onPress }: PageButtonProps) => (
  <Pressable
    accessibilityRole="button"
    disabled={disabled}
    onPress={onPress}
    className="min-h-11 justify-center px-3 active:opacity-60"
    style={disabled && { opacity: 0.45 }}
  >
    <Text className="font-medium text-[13px] text-accent">{label}</Text>
  </Pressable>
);
