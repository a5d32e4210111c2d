import { Pressable, View } from "react-native";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/text";
import { Notice } from "./notice";

export type DocumentAction = {
  key: string;
  label: string;
  /** Read out after the label. */
  hint?: string;
  disabled?: boolean;
  /** Of secondary actions only. */
  destructive?: boolean;
  onPress: () => void;
};

type DocumentActionsProps = {
  primary?: DocumentAction | null;
  secondary?: readonly DocumentAction[];
  footnote?: string | null;
};

/** What can be done with a document now. */
export function DocumentActions({ primary, secondary = [], footnote }: DocumentActionsProps) {
  if (!primary && secondary.length === 0 && !footnote) return null;
  return (
    <View className="mx-4 gap-2.5">
      {primary ? <PrimaryAction action={primary} /> : null}
      {secondary.length > 0 ? (
        <View className="flex-row-reverse flex-wrap gap-2.5">
          {secondary.map((action) => (
            <SecondaryAction key={action.key} action={action} />
          ))}
        </View>
      ) : null}
      {footnote ? <Notice text={footnote} /> : null}
    </View>
  );
}

type ActionProps = { action: DocumentAction };

function PrimaryAction({ action: { label, hint, disabled = false, onPress } }: ActionProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      accessibilityHint={hint}
      disabled={disabled}
      onPress={() => onPress()}
      className={cn(
        "min-h-[52px] items-center justify-center rounded-xl px-4 active:opacity-85",
        disabled ? "bg-surface-secondary" : "bg-action",
      )}
    >
      <Text
        numberOfLines={1}
        className={cn(
          "font-bold text-[16px] text-center",
          disabled ? "text-muted-foreground" : "text-action-foreground",
        )}
      >
        {label}
      </Text>
    </Pressable>
  );
}

function SecondaryAction({ action }: ActionProps) {
  const { label, hint, disabled = false, destructive = false, onPress } = action;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      accessibilityHint={hint}
      disabled={disabled}
      onPress={() => onPress()}
      className={cn(
        "min-h-12 min-w-[40%] grow basis-[40%] items-center justify-center rounded-xl border border-border bg-surface px-3 py-2 active:opacity-70",
        disabled && "opacity-50",
      )}
    >
      <Text numberOfLines={2} className={cn("font-medium text-center", destructive && "text-danger-text")}>
        {label}
      </Text>
    </Pressable>
  );
}
