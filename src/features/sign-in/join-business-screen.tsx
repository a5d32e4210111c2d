/*
 * Shows a form with the member's name and one of two ways to identify the shop, by its name or by
 * a code. All text lives in one state object, and the chosen method decides which extra field is
 * rendered and checked. Submitting runs the checks first. A problem is shown at once, while valid
 * input sets the busy flag, and an effect reacts to that flag with a timer that ends the busy
 * state. No request is sent.
 */
import ArrowRight from "lucide-react-native/icons/arrow-right";
import Handshake from "lucide-react-native/icons/handshake";
import { useEffect, useState } from "react";
import { View } from "react-native";
import { AppButton } from "@/ui/app-button";
import { ChoiceChip } from "@/ui/form/choice-chip";
import { FormField } from "@/ui/form/form-field";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { Toast } from "@/ui/toast";
import { useSafeBack } from "@/ui/use-safe-back";
import { notices } from "./notices";
import { OnboardingHeading, OnboardingPage } from "./onboarding-page";

/**
 * How long the form stays busy after a valid submit: 1500 ms, or one and a half seconds.
 */
const WAIT_MS = 1500;

type JoinMethod = "name" | "code";
/**
 * Serves as the initial state and as the source of the allowed field names, through `keyof typeof
 * EMPTY`. A new text field starts with an entry here.
 */
const EMPTY = { firstName: "", lastName: "", businessName: "", code: "" };

/** Joining a shop this way is not available yet: the form validates its fields, then only shows a toast saying so. */
export function JoinBusiness() {
  const goBack = useSafeBack("/onboarding");
  // Null means that nothing is chosen yet. Neither extra field is shown then, and the check asks
  // for a method.
  const [method, setMethod] = useState<JoinMethod | null>(null);
  const [input, setInput] = useState(EMPTY);
  const [isBusy, setBusy] = useState(false);

  // Runs whenever `isBusy` changes. Setting it to true starts the timer, and the timer sets it
  // back to false, which reruns the effect and stops at the first line.
  useEffect(() => {
    if (!isBusy) return;
    const timer = setTimeout(() => {
      setBusy(false);
      Toast.show({ type: "info", text1: "در دست توسعه", text2: "این قابلیت به زودی فعال می‌شود" });
    }, WAIT_MS);
    // Cancels the timer when the screen unmounts, so that the toast does not appear after the user
    // has left.
    return () => clearTimeout(timer);
  }, [isBusy]);

  const handleSubmit = () => {
    const problem = joinProblem(method, input);
    if (problem) notices.failed(problem);
    else setBusy(true);
  };

  // Builds the props that tie one input to its entry in the state. Fields become read-only while
  // the form is busy, so the checked values cannot change under the timer.
  const field = (name: keyof typeof EMPTY) => ({
    value: input[name],
    editable: !isBusy,
    // Merges into the latest state and not the rendered one. If autofill changes both names before
    // the next render, neither overwrites the other.
    onChangeText: (text: string) => setInput((typed) => ({ ...typed, [name]: text })),
  });

  return (
    <OnboardingPage>
      <OnboardingHeading
        icon={Handshake}
        title="پیوستن به کسب‌وکار"
        line="به فروشگاهی که در آن کار می‌کنید بپیوندید"
      />
      <View className="flex-row-reverse gap-3">
        <FormField required className="flex-1" label="نام" {...field("firstName")} />
        <FormField required className="flex-1" label="نام خانوادگی" {...field("lastName")} />
      </View>
      <View className="gap-1.5">
        <Text className="font-medium text-[13px]">روش پیوستن *</Text>
        <View className="flex-row-reverse gap-2">
          <ChoiceChip label="با نام کسب‌وکار" selected={method === "name"} onPress={() => setMethod("name")} />
          <ChoiceChip label="با کد فعال‌سازی" selected={method === "code"} onPress={() => setMethod("code")} />
        </View>
      </View>
      {method === "name" ? <FormField required label="نام کسب‌وکار" {...field("businessName")} /> : null}
      {method === "code" ? (
        <FormField
          required
          label="کد فعال‌سازی"
          script="latin"
          autoCapitalize="none"
          autoCorrect={false}
          {...field("code")}
        />
      ) : null}
      <AppButton size="lg" label="پیوستن" loading={isBusy} onPress={handleSubmit} />
      <TextLink label="بازگشت" icon={ArrowRight} tone="plain" disabled={isBusy} onPress={goBack} />
    </OnboardingPage>
  );
}

/**
 * Returns the first problem in the order of the form, or undefined when the input is complete.
 * Only the field of the chosen method counts: with "code" selected, an empty business name is
 * accepted. Text typed for the other method stays in the state and is ignored.
 */
function joinProblem(method: JoinMethod | null, input: typeof EMPTY): string | undefined {
  // Spaces alone count as blank. The trimming is for this test only and does not change the stored
  // text.
  const isBlank = (name: keyof typeof EMPTY) => input[name].trim() === "";
  if (isBlank("firstName") || isBlank("lastName")) return "لطفاً نام و نام خانوادگی را وارد کنید";
  if (!method) return "لطفاً روش پیوستن را انتخاب کنید";
  if (method === "name" && isBlank("businessName")) return "لطفاً نام کسب‌وکار را وارد کنید";
  if (method === "code" && isBlank("code")) return "لطفاً کد فعال‌سازی را وارد کنید";
}
