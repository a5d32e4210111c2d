import Building2 from "lucide-react-native/icons/building-2";
import Cable from "lucide-react-native/icons/cable";
import CreditCard from "lucide-react-native/icons/credit-card";
import Landmark from "lucide-react-native/icons/landmark";
import Smartphone from "lucide-react-native/icons/smartphone";
import type { ComponentProps } from "react";
import { View } from "react-native";
import {
  bankTerminalProfiles,
  bankTerminalProviderName,
  bankTerminalProviders,
} from "@/domain/terminals/profiles";
import { FormField } from "@/ui/form/form-field";
import { Text } from "@/ui/text";
import { tm } from "../kit/messages";
import { TerminalSection } from "../kit/terminal-parts";
import { type TerminalForm, withProvider } from "./terminal-form";
import { TerminalFormSelect } from "./terminal-form-select";
import { TerminalProbe } from "./terminal-probe";
import type { TerminalEditorState } from "./use-terminal-editor";

const MOBILE_OPTIONS = [
  { value: "yes", label: "فعال" },
  { value: "no", label: "غیرفعال" },
];

/** Includes the stored value even if this version of the app does not know it, so that saving does not change it. */
const optionsWith = (stored: string, values: readonly string[], labelOf = (value: string) => value) =>
  [...new Set([...values, stored])].filter(Boolean).map((value) => ({ value, label: labelOf(value) }));

export function TerminalFields({ editor }: { editor: TerminalEditorState }) {
  const { form, edit } = editor;
  const providers = bankTerminalProviders.map(({ id }) => id);
  const protocols = bankTerminalProfiles
    .filter(({ provider }) => provider === form.provider)
    .map(({ id }) => id);
  return (
    <View className="gap-5">
      <View className="gap-3">
        <Field editor={editor} name="name" label="نام کارتخوان" required placeholder="مثلاً کارتخوان صندوق" />
        <Choice
          editor={editor}
          name="branchId"
          label={tm.branch}
          icon={Building2}
          options={editor.branches}
        />
        <Choice
          editor={editor}
          name="paymentMethodId"
          label="روش پرداخت"
          icon={CreditCard}
          options={editor.methods}
        />
      </View>
      <TerminalSection title="اطلاعات اتصال">
        <Choice
          editor={editor}
          name="provider"
          label={tm.provider}
          icon={Landmark}
          options={optionsWith(form.provider, providers, bankTerminalProviderName)}
          onSelect={(provider) => edit(withProvider(form, provider))}
        />
        {form.provider ? (
          <Choice
            editor={editor}
            name="protocolProfileId"
            label="پروتکل اتصال"
            icon={Cable}
            options={optionsWith(form.protocolProfileId, protocols)}
          />
        ) : null}
        <View className="flex-row-reverse gap-3">
          <Field
            editor={editor}
            name="host"
            label="آدرس IP"
            required
            className="flex-[2]"
            script="latin"
            keyboardType="numbers-and-punctuation"
            placeholder="192.168.1.20"
          />
          <Field
            editor={editor}
            name="port"
            label="پورت"
            required
            className="flex-1"
            script="latin"
            keyboardType="number-pad"
          />
        </View>
        {editor.terminal && !editor.isChanged ? <TerminalProbe terminal={editor.terminal} /> : null}
      </TerminalSection>
      <TerminalSection title="مشخصات بانکی">
        <View className="flex-row-reverse gap-3">
          <Field editor={editor} name="terminalId" label={tm.bankId} className="flex-1" script="latin" />
          <Field editor={editor} name="merchantId" label={tm.merchantId} className="flex-1" script="latin" />
        </View>
      </TerminalSection>
      <TerminalSection title="مشخصات بیشتر" collapsible>
        <TerminalFormSelect
          label="دریافت با این برنامه"
          icon={Smartphone}
          value={form.takesMobilePayments ? "yes" : "no"}
          options={MOBILE_OPTIONS}
          onSelect={(value) => edit({ takesMobilePayments: value === "yes" })}
          disabled={editor.busy}
        />
        <Field editor={editor} name="serialNumber" label={tm.serial} script="latin" />
        <Field editor={editor} name="model" label={tm.model} />
        <Field editor={editor} name="firmwareVersion" label="نسخه نرم‌افزار دستگاه" script="latin" />
        <Field editor={editor} name="settlementReference" label={tm.settlementReference} />
        <Field editor={editor} name="settlementNote" label="توضیح تسویه" multiline />
      </TerminalSection>
    </View>
  );
}

type OfForm = { editor: TerminalEditorState; name: Exclude<keyof TerminalForm, "takesMobilePayments"> };

const Field = ({ editor, name, ...input }: OfForm & ComponentProps<typeof FormField>) => (
  <FormField
    {...input}
    value={editor.form[name]}
    error={editor.problems[name]}
    editable={!editor.busy}
    autoCorrect={false}
    autoCapitalize="none"
    onChangeText={(text) => editor.edit({ [name]: text })}
  />
);

type ChoiceProps = OfForm &
  Pick<ComponentProps<typeof TerminalFormSelect>, "label" | "icon" | "options"> & {
    onSelect?: (value: string) => void;
  };

const Choice = ({
  editor,
  name,
  onSelect = (value) => editor.edit({ [name]: value }),
  ...select
}: ChoiceProps) => {
  const problem = editor.problems[name];
  return (
    <View className="gap-1.5">
      <TerminalFormSelect {...select} value={editor.form[name]} onSelect={onSelect} disabled={editor.busy} />
      {problem ? (
        <Text accessibilityLiveRegion="polite" className="text-[12px] text-danger-text">
          {problem}
        </Text>
      ) : null}
    </View>
  );
};
