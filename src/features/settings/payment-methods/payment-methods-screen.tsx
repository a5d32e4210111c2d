import { useRouter } from "expo-router";
import CreditCard from "lucide-react-native/icons/credit-card";
import { useCallback, useState } from "react";
import { RefreshControl, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { getUserFacingErrorMessage } from "@/core/errors";
import { useGuideOwner } from "@/core/store-guide";
import {
  type PaymentMethodAvailabilitySettings,
  type PaymentMethodType,
  paymentMethodTypes,
} from "@/domain/payments/payment-methods";
import type { PaymentMethod } from "@/records/payment-methods/api";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { useFormExit } from "@/ui/form/use-form-exit";
import { HeaderBackButton } from "@/ui/header/header-back-button";
import { MobileScreenHeader, MobileScreenHeaderPrimaryAction } from "@/ui/header/screen-header";
import { KeyboardAwareScrollView } from "@/ui/keyboard";
import { Text } from "@/ui/text";
import { SheetLoading } from "../kit/sheet-states";
import { CardToCardSheet } from "./card-to-card-sheet";
import { GatewaySettingsSheet } from "./gateway-settings-sheet";
import { PaymentSettingsButton, PaymentSettingsError } from "./payment-widgets";
import { TypeCard } from "./type-card";
import { channelsWithoutMethods, methodsOfType } from "./type-summary";
import { type PaymentMethodsEditor, usePaymentMethodsEditor } from "./use-payment-methods-editor";

/**
 * Lets the user choose how the business takes payments, and on which sales channels. The `key` discards unsaved edits
 * when the business or the user changes.
 */
export default function PaymentMethodsScreen() {
  const { businessId, adminId } = useGuideOwner();
  if (!businessId || !adminId) return null;
  return <PaymentMethodsEditorScreen key={`${businessId}:${adminId}`} />;
}

const QUESTION = { title: "تغییرات ذخیره نشده است", cancelLabel: "ادامه ویرایش" };
const LEAVE_WORDS = {
  ...QUESTION,
  description: "با خروج، تغییرات ذخیره‌نشده این صفحه کنار گذاشته می‌شود.",
  confirmLabel: "خروج بدون ذخیره",
};

function PaymentMethodsEditorScreen() {
  const editor = usePaymentMethodsEditor();
  const { settings, loadError, isLoading, hasEdits, isSaving, discard } = editor;
  const [asksToDiscard, setAsksToDiscard] = useState(false);
  // Closed sheets keep their unsaved edits, but leaving the screen discards them, so the screen asks the user first.
  const [editedSheets, setEditedSheets] = useState<Record<string, boolean>>({});
  const tellEdited = useCallback(
    (sheet: string, isEdited: boolean) => setEditedSheets((all) => ({ ...all, [sheet]: isEdited })),
    [],
  );
  const exit = useFormExit({
    isUnsaved: hasEdits || Object.values(editedSheets).includes(true),
    isBusy: isSaving,
    words: LEAVE_WORDS,
    onDiscard: discard,
  });
  const [isCardOpen, setIsCardOpen] = useState(false);
  const gateways = useGatewaySheets(editor);
  const { bottom } = useSafeAreaInsets();

  return (
    <View className="flex-1 bg-background">
      <MobileScreenHeader
        title="روش‌های پرداخت"
        rightAction={<HeaderBackButton disabled={isSaving} onPress={exit.close} />}
        leftAction={
          <MobileScreenHeaderPrimaryAction
            label="ذخیره"
            accessibilityLabel="ذخیره روش‌های پرداخت"
            disabled={!hasEdits || !settings || Boolean(loadError) || isSaving}
            loading={isSaving}
            onPress={editor.save}
          />
        }
      />
      <KeyboardAwareScrollView
        bottomOffset={24}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        contentContainerStyle={{ padding: 16, paddingBottom: bottom + 24, gap: 12 }}
        refreshControl={<RefreshControl refreshing={editor.isRefreshing} onRefresh={editor.refresh} />}
      >
        <Text className="text-[13px] text-muted-foreground">
          روش دریافت پول را انتخاب کنید و مشخص کنید کجا استفاده شود.
        </Text>
        {loadError ? (
          <PaymentSettingsError
            message={getUserFacingErrorMessage(loadError, "دریافت روش‌های پرداخت انجام نشد")}
            onRetry={editor.refresh}
          />
        ) : isLoading || !settings ? (
          <SheetLoading label="در حال دریافت روش‌های پرداخت" showsLabel={false} />
        ) : (
          <Methods
            editor={editor}
            settings={settings}
            onDiscard={() => setAsksToDiscard(true)}
            onOpenCard={() => setIsCardOpen(true)}
            onOpenGateway={gateways.open}
          />
        )}
      </KeyboardAwareScrollView>
      {/* The sheets are outside `Methods`, because a failed refresh unmounts it, and what is typed would be lost. */}
      <CardToCardSheet isOpen={isCardOpen} onClose={() => setIsCardOpen(false)} onEdited={tellEdited} />
      {gateways.opened(editor.methods).map((method) => (
        <GatewaySettingsSheet
          key={method.id}
          method={method}
          {...gateways.sheetOf(method)}
          onEdited={tellEdited}
        />
      ))}
      {exit.question}
      <ConfirmDialog
        {...QUESTION}
        open={asksToDiscard}
        onOpenChange={setAsksToDiscard}
        description="تنظیمات به آخرین وضعیت ذخیره‌شده برمی‌گردد."
        confirmLabel="کنار گذاشتن"
        confirmTone="danger"
        onConfirm={discard}
      />
    </View>
  );
}

type MethodsProps = {
  editor: PaymentMethodsEditor;
  settings: PaymentMethodAvailabilitySettings;
  onDiscard: () => void;
  onOpenCard: () => void;
  onOpenGateway: (method: PaymentMethod, activate: boolean) => void;
};

function Methods({ editor, settings, onDiscard, onOpenCard, onOpenGateway }: MethodsProps) {
  const router = useRouter();
  const { methods, hasEdits, isSaving, saveError, switchError } = editor;
  const [expanded, setExpanded] = useState<PaymentMethodType | null>(null);
  const emptyChannels = channelsWithoutMethods(settings);
  const openTerminals = () => router.push("/bank-terminals");
  return (
    <>
      {saveError ? (
        <PaymentSettingsError
          message={getUserFacingErrorMessage(saveError, "ذخیره روش‌های پرداخت انجام نشد")}
        />
      ) : null}
      {switchError ? (
        <PaymentSettingsError
          message={getUserFacingErrorMessage(switchError, "تغییر وضعیت درگاه انجام نشد")}
        />
      ) : null}
      {paymentMethodTypes.map((type) => (
        <TypeCard
          key={type}
          type={type}
          methods={methodsOfType(methods, type)}
          settings={settings}
          editor={editor}
          isOpen={type === expanded}
          onToggle={() => setExpanded(type === expanded ? null : type)}
          onOpenCard={onOpenCard}
          onOpenTerminals={openTerminals}
          onOpenGateway={onOpenGateway}
        />
      ))}
      {/* Below the switches, so that this warning does not push them from under the user's finger when it appears. */}
      {emptyChannels.length > 0 ? (
        <Text className="text-warning-text">
          {`هیچ روش پرداختی برای ${emptyChannels.join("، ")} فعال نیست.`}
        </Text>
      ) : null}
      {hasEdits ? (
        <View className="gap-3 rounded-2xl bg-accent-soft p-4">
          <Text className="text-accent-soft-foreground">
            تغییرات کانال‌ها و ظاهر روش‌ها هنوز ذخیره نشده است.
          </Text>
          <PaymentSettingsButton label="کنار گذاشتن تغییرات" disabled={isSaving} onPress={onDiscard} />
        </View>
      ) : null}
      <PaymentSettingsButton
        icon={CreditCard}
        label="مدیریت کارتخوان‌های بانکی"
        disabled={isSaving}
        onPress={openTerminals}
      />
    </>
  );
}

/** Tracks which gateway's sheet is open. A closed sheet stays mounted, so that it keeps what was typed. */
function useGatewaySheets({ clearSwitchError }: PaymentMethodsEditor) {
  const [target, setTarget] = useState<{ id: number; activate: boolean } | null>(null);
  const [openedIds, setOpenedIds] = useState<number[]>([]);
  return {
    open: ({ id }: PaymentMethod, activate: boolean) => {
      clearSwitchError();
      setOpenedIds((ids) => (ids.includes(id) ? ids : [...ids, id]));
      setTarget({ id, activate });
    },
    opened: (methods: PaymentMethod[]) => methods.filter(({ id }) => openedIds.includes(id)),
    sheetOf: ({ id }: PaymentMethod) => ({
      isOpen: target?.id === id,
      activateOnSave: target?.id === id && target.activate,
      onClose: () => setTarget((open) => (open?.id === id ? null : open)),
    }),
  };
}
