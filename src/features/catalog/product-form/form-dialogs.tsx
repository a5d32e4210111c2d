/*
 * Shows the questions that can come up while saving, driven by the single `question` value in the
 * form state, so at most one dialog is open at a time. Each answer is passed to a save function of
 * the form: one saves independently of the preset, the other takes the chosen way of handling a
 * linked price.
 */
import { View } from "react-native";
import { AppButton } from "@/ui/app-button";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { QuestionDialog } from "@/ui/question-dialog";
import type { LinkedPresetPriceMode } from "./save-payload";
import type { ProductFormState } from "./use-product-form";

type FormDialogsProps = Pick<
  ProductFormState,
  "question" | "setQuestion" | "saveIndependently" | "saveLinkedPrice"
>;

export function FormDialogs(props: FormDialogsProps) {
  const { question, setQuestion, saveIndependently, saveLinkedPrice } = props;
  // Takes no argument, so whatever a dialog reports through `onOpenChange` clears the question.
  // Dismissing a dialog this way starts no save.
  const close = () => setQuestion(undefined);
  return (
    <>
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
          // Clears the question before saving starts. In the reverse order, a question set during
          // `saveLinkedPrice` would be wiped out at once.
          close();
          saveLinkedPrice(mode);
        }}
      />
    </>
  );
}

/**
 * The dialog keeps no choice of its own: each button reports its mode at once through `onChoose`,
 * and the parent does both the closing and the saving. `onClose` is for leaving without a choice.
 */
type LinkedPriceDialogProps = {
  isOpen: boolean;
  onClose: () => void;
  onChoose: (mode: LinkedPresetPriceMode) => void;
};

/** Asks whether to change the prices of the preset, and so of all its products, or to detach this product from it. */
function LinkedPriceDialog({ isOpen, onClose, onChoose }: LinkedPriceDialogProps) {
  return (
    <QuestionDialog
      open={isOpen}
      onOpenChange={onClose}
      maxWidth={420}
      title="تغییر قیمت محصول متصل به الگو"
      description="این محصول به یک الگوی تنوع متصل است. می‌خواهید تغییر قیمت روی الگو (همه محصولات متصل) اعمال شود یا فقط همین محصول از الگو جدا شود؟"
    >
      <View className="mt-5 gap-2.5">
        <AppButton label="اعمال روی الگو" onPress={() => onChoose("write-to-preset")} />
        <AppButton
          variant="outline"
          label="فقط همین محصول (جدا کردن از الگو)"
          onPress={() => onChoose("detach-product")}
        />
      </View>
    </QuestionDialog>
  );
}
