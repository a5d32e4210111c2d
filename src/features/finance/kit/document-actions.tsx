import { View } from "react-native";
import { AppButton } from "@/ui/app-button";
import { Notice } from "./notice";

export type DocumentAction = {
  key: string;
  label: string;
  /** Read out by screen readers after the label. */
  hint?: string;
  disabled?: boolean;
  /** Only has an effect on secondary actions. */
  destructive?: boolean;
  onPress: () => void;
};

type DocumentActionsProps = {
  primary?: DocumentAction | null;
  secondary?: readonly DocumentAction[];
  footnote?: string | null;
};

/** The buttons for what can currently be done with a document, cheque or approval request. */
export function DocumentActions({ primary, secondary = [], footnote }: DocumentActionsProps) {
  if (!primary && secondary.length === 0 && !footnote) return null;
  return (
    <View className="mx-4 gap-2.5">
      {primary ? <ActionButton action={primary} isPrimary /> : null}
      {secondary.length > 0 ? (
        <View className="flex-row-reverse flex-wrap gap-2.5">
          {secondary.map((action) => (
            <ActionButton key={action.key} action={action} />
          ))}
        </View>
      ) : null}
      {footnote ? <Notice text={footnote} /> : null}
    </View>
  );
}

function ActionButton({ action, isPrimary = false }: { action: DocumentAction; isPrimary?: boolean }) {
  const { label, hint, disabled, destructive, onPress } = action;
  return (
    <AppButton
      size="lg"
      variant={isPrimary ? "action" : destructive ? "remove" : "secondary"}
      label={label}
      accessibilityHint={hint}
      disabled={disabled}
      onPress={() => onPress()}
      className={isPrimary ? undefined : "min-w-[40%] grow basis-[40%] px-3"}
    />
  );
}
