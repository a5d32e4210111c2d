/*
 * Shows the part of the payment form above the buttons: the terminal chooser, or a note to record
 * by hand where `native` is false, followed by the list of attempts. The parent owns the selection
 * and receives changes through `onSelect`. The controller supplies the terminals and the attempts.
 * The status list is told to leave out the controller's notice, because the action buttons'
 * component displays that text itself.
 */
import { ActivityIndicator, View } from "react-native";
import { usePermissions } from "@/core/access/permission-checks";
import { RecordChoiceChips } from "@/ui/form/record-choice-chips";
import { Text, type TextProps } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { PaymentAction } from "./payment-action";
import type { TerminalPaymentController } from "./payment-controller";
import { terminalOptions } from "./terminal-options";
import { TerminalPaymentStatus } from "./terminal-payment-status";

type TerminalPaymentFieldsProps = {
  terminal: TerminalPaymentController;
  methodId: number;
  /**
   * Only passed on to the status list; the chooser does not depend on it.
   */
  amount: number;
  formatPrice: (amount: number) => string;
  /**
   * May be empty even though a terminal is in use: a sole usable terminal counts as selected
   * without `onSelect` being called.
   */
  selectedId?: string | null;
  onSelect: (terminalId: string) => void;
  onStatusLayout?: () => void;
};

/** The choice of the card terminal, and the status of the payment attempts so far. */
export function TerminalPaymentFields({
  terminal,
  methodId,
  amount,
  formatPrice,
  selectedId,
  onSelect,
  onStatusLayout,
}: TerminalPaymentFieldsProps) {
  return (
    <View className="gap-3">
      {terminal.native ? (
        <TerminalChooser
          terminal={terminal}
          methodId={methodId}
          selectedId={selectedId}
          onSelect={onSelect}
        />
      ) : (
        <Note>
          اتصال مستقیم کارتخوان در این نسخه در دسترس نیست. پرداخت انجام‌شده روی دستگاه را دستی ثبت کنید.
        </Note>
      )}
      <TerminalPaymentStatus
        terminal={terminal}
        amount={amount}
        formatPrice={formatPrice}
        showNotice={false}
        onLayout={onStatusLayout}
      />
    </View>
  );
}

type TerminalChooserProps = Pick<
  TerminalPaymentFieldsProps,
  "terminal" | "methodId" | "selectedId" | "onSelect"
>;

/**
 * The chips depend only on the loaded options, so they can stay visible next to the error note if
 * earlier data is still there. The note about an empty list appears only when loading has ended
 * without an error; otherwise it would claim that no terminal exists before that is known.
 */
function TerminalChooser({ terminal, methodId, selectedId, onSelect }: TerminalChooserProps) {
  const { colors } = useTheme();
  // While permissions are unknown, the empty list is explained by a missing terminal, not by
  // missing access.
  const { can, unknown } = usePermissions();
  const { terminals } = terminal;
  // The action buttons make the same call with the same arguments, so the highlighted chip is the
  // terminal that the send button uses.
  const { options, selected, isAvailable, isLocked } = terminalOptions(terminal, methodId, selectedId);
  return (
    <>
      <Text className="text-[13px] text-muted-foreground">کارتخوان</Text>
      {terminals.isLoading ? (
        <ActivityIndicator accessibilityLabel="دریافت کارتخوان‌ها" color={colors.accent} />
      ) : null}
      {options.length > 0 ? (
        <RecordChoiceChips
          accessibilityLabel="کارتخوان"
          options={options.map(({ id, name }) => ({ value: id, label: name }))}
          value={selected?.id}
          disabled={isLocked}
          onChange={onSelect}
        />
      ) : null}
      {terminals.isError ? (
        <>
          <Note className="text-warning-text">
            دریافت کارتخوان‌ها ناموفق بود. دوباره تلاش کنید یا پرداخت را دستی ثبت کنید.
          </Note>
          <PaymentAction label="دریافت دوباره کارتخوان‌ها" onPress={() => terminals.refetch()} />
        </>
      ) : !terminals.isLoading && options.length === 0 ? (
        <Note>
          {can("payments.terminals.use") || unknown
            ? "کارتخوان متصل برای این روش پرداخت در دسترس نیست؛ می‌توانید پرداخت را دستی ثبت کنید."
            : "دسترسی «دریافت با کارتخوان» ندارید؛ می‌توانید پرداخت را دستی ثبت کنید."}
        </Note>
      ) : null}
      {selected && !isAvailable ? (
        <Note className="text-warning-text">
          ارسال مبلغ به این کارتخوان پشتیبانی نمی‌شود؛ پرداخت را دستی ثبت کنید.
        </Note>
      ) : null}
    </>
  );
}

/**
 * A given `className` replaces the muted colour instead of adding to it, so it has to bring its
 * own text colour.
 */
const Note = ({ className = "text-muted-foreground", children }: TextProps) => (
  <Text className={`text-[12px] ${className}`}>{children}</Text>
);
