import { Dialog } from "heroui-native/dialog";
import { useWindowDimensions, View } from "react-native";
import { AppButton } from "@/ui/app-button";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { FONT } from "@/ui/fonts";
import { FAST_DIALOG_CONTENT_ANIMATION, FAST_POPUP_OVERLAY_ANIMATION } from "@/ui/motion";
import { useTheme } from "@/ui/use-theme";
import type { LinkedPresetPriceMode } from "./save-payload";
import type { ProductFormState } from "./use-product-form";

type FormDialogsProps = Pick<
  ProductFormState,
  "question" | "setQuestion" | "discard" | "saveIndependently" | "saveLinkedPrice"
>;

export function FormDialogs(props: FormDialogsProps) {
  const { question, setQuestion, discard, saveIndependently, saveLinkedPrice } = props;
  const close = () => setQuestion(undefined);
  return (
    <>
      <ConfirmDialog
        open={question === "leave"}
        onOpenChange={close}
        title="خروج از صفحه"
        description="آیا می‌خواهید بدون ذخیره خارج شوید؟ تغییرات شما از بین خواهد رفت."
        onConfirm={discard}
      />
      <ConfirmDialog
        open={question === "save-independent"}
        onOpenChange={close}
        title="ذخیره مستقل از الگو؟"
        description="قیمت‌گذاری تغییر کرده است. تنوع‌ها با قیمت‌های فعلی و بدون اتصال به الگو ذخیره شوند؟"
        confirmLabel="ذخیره مستقل"
        cancelLabel="بازگشت"
        onConfirm={saveIndependently}
      />
      <LinkedPriceDialog
        isOpen={question === "linked-price"}
        onClose={close}
        onChoose={(mode) => {
          close();
          saveLinkedPrice(mode);
        }}
      />
    </>
  );
}

type LinkedPriceDialogProps = {
  isOpen: boolean;
  onClose: () => void;
  onChoose: (mode: LinkedPresetPriceMode) => void;
};

/** The prices of a preset belong to all its products: the user says whom the new ones are for. */
function LinkedPriceDialog({ isOpen, onClose, onChoose }: LinkedPriceDialogProps) {
  const { colors } = useTheme();
  const width = Math.min(420, useWindowDimensions().width * 0.9);
  return (
    <Dialog isOpen={isOpen} onOpenChange={(open) => !open && onClose()}>
      <Dialog.Portal className="items-center">
        <Dialog.Overlay animation={FAST_POPUP_OVERLAY_ANIMATION} />
        <Dialog.Content
          animation={FAST_DIALOG_CONTENT_ANIMATION}
          style={{ width, borderRadius: 16, padding: 16, backgroundColor: colors.background }}
        >
          <Dialog.Title style={[TITLE, { color: colors.foreground }]}>
            تغییر قیمت محصول متصل به الگو
          </Dialog.Title>
          <Dialog.Description style={[DESCRIPTION, { color: colors.mutedForeground }]}>
            این محصول به یک الگوی تنوع متصل است. می‌خواهید تغییر قیمت روی الگو (همه محصولات متصل) اعمال شود یا
            فقط همین محصول از الگو جدا شود؟
          </Dialog.Description>
          <View className="mt-5 gap-2.5">
            <AppButton label="اعمال روی الگو" onPress={() => onChoose("write-to-preset")} />
            <AppButton
              variant="outline"
              label="فقط همین محصول (جدا کردن از الگو)"
              onPress={() => onChoose("detach-product")}
            />
          </View>
        </Dialog.Content>
      </Dialog.Portal>
    </Dialog>
  );
}

// Plain objects: the widget's own classes win over a style sheet's in a browser.
const TITLE = {
  fontFamily: FONT.medium,
  fontSize: 16,
  lineHeight: 26,
  textAlign: "right",
  writingDirection: "rtl",
} as const;
const DESCRIPTION = {
  ...TITLE,
  marginTop: 6,
  fontFamily: FONT.regular,
  fontSize: 13,
  lineHeight: 20,
} as const;
