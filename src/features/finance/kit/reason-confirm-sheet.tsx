import { type ReactNode, useState } from "react";
import { Pressable, View } from "react-native";
import { isReasonValid, REASON_MAX_LENGTH, REASON_MIN_LENGTH } from "@/domain/accounting/document-status";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { cn } from "@/ui/cn";
import { haptic, withSelection } from "@/ui/haptic";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { ConfirmSheet } from "./confirm-sheet";

type ReasonConfirmSheetProps = {
  isOpen: boolean;
  onClose: () => void;
  title: string;
  description?: string;
  confirmLabel: string;
  onConfirm: (reason: string) => void;
  loading?: boolean;
  error?: unknown;
  suggestions?: readonly string[];
  placeholder?: string;
  destructive?: boolean;
  children?: ReactNode;
};

/** Asks the user to confirm an action and give a reason. The reason is kept until the sheet closes, for a retry. */
export function ReasonConfirmSheet({
  isOpen,
  onConfirm,
  loading = false,
  suggestions = [],
  placeholder = "مثلاً ثبت اشتباه",
  destructive = true,
  children,
  ...sheet
}: ReasonConfirmSheetProps) {
  const [reason, setReason] = useState("");
  const [wasOpen, setWasOpen] = useState(isOpen);
  if (isOpen !== wasOpen) {
    setWasOpen(isOpen);
    if (isOpen) setReason("");
  }
  const isValid = isReasonValid(reason);
  return (
    <ConfirmSheet
      {...sheet}
      isOpen={isOpen}
      destructive={destructive}
      loading={loading}
      confirmDisabled={!isValid}
      onConfirm={() => {
        if (!isValid) return;
        haptic.impact();
        onConfirm(reason.trim());
      }}
    >
      {children}
      <ReasonField
        reason={reason}
        onChange={setReason}
        suggestions={suggestions}
        placeholder={placeholder}
        disabled={loading}
      />
    </ConfirmSheet>
  );
}

type ReasonFieldProps = {
  reason: string;
  onChange: (reason: string) => void;
  suggestions: readonly string[];
  placeholder: string;
  disabled: boolean;
};

export function ReasonField({ reason, onChange, suggestions, placeholder, disabled }: ReasonFieldProps) {
  return (
    <View className="gap-2">
      <Text className="text-[13px] text-muted-foreground">علت</Text>
      <SheetInput
        value={reason}
        onChangeText={onChange}
        accessibilityLabel="علت"
        placeholder={placeholder}
        maxLength={REASON_MAX_LENGTH}
        editable={!disabled}
        multiline
        style={MULTILINE}
      />
      {suggestions.length > 0 ? (
        <View className="flex-row-reverse flex-wrap gap-2">
          {suggestions.map((suggestion) => (
            <SuggestionChip
              key={suggestion}
              label={suggestion}
              isSelected={reason.trim() === suggestion}
              disabled={disabled}
              onPress={() => onChange(suggestion)}
            />
          ))}
        </View>
      ) : null}
      {reason !== "" && !isReasonValid(reason) ? (
        <Text className="text-[12px] text-muted-foreground">
          {`دست‌کم ${toPersianNumber(REASON_MIN_LENGTH)} حرف بنویسید.`}
        </Text>
      ) : null}
    </View>
  );
}

type SuggestionChipProps = { label: string; isSelected: boolean; disabled: boolean; onPress: () => void };

function SuggestionChip({ label, isSelected, disabled, onPress }: SuggestionChipProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-selected={isSelected}
      disabled={disabled}
      onPress={withSelection(onPress)}
      className={cn(
        "min-h-11 justify-center rounded-xl border px-3.5 active:opacity-80",
        isSelected ? "border-accent-soft-foreground bg-accent-soft" : "border-border bg-surface",
        disabled && "opacity-55",
      )}
    >
      <Text className={cn("text-[13px]", isSelected && "text-accent-soft-foreground")}>{label}</Text>
    </Pressable>
  );
}

const MULTILINE = {
  minHeight: 88,
  height: undefined,
  paddingVertical: 10,
  textAlignVertical: "top",
} as const;
