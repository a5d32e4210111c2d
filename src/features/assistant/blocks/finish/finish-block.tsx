import * as Clipboard from "expo-clipboard";
import { type Href, router } from "expo-router";
import { Share, View } from "react-native";
import type { FinishBlockProps } from "@/domain/assistant/block-props";
import { openWebLink } from "@/ui/external-link";
import { haptic } from "@/ui/haptic";
import { Ltr } from "@/ui/ltr";
import { Toast } from "@/ui/toast";
import { useOpenGoalChat } from "../../goals/use-open-goal-chat";
import { BlockActions, BlockButton, NATURAL_SIZE } from "../kit/block-button";
import { BlockCard, BlockHint, BlockTitle } from "../kit/block-card";
import type { InlineBlockProps } from "../kit/block-views";

const HOME: Href = "/(tabs)/dashboard";
const NEXT_STEP_ROUTES: Partial<Record<string, Href>> = {
  "/products": { pathname: "/(tabs)/manage", params: { type: "products" } },
};

/** Shown when the chat's goal is reached: the link to the shop's site, and buttons for what to do next. */
export function FinishBlock({ block }: Pick<InlineBlockProps<FinishBlockProps>, "block">) {
  const { title, message, url, nextSteps, nextGoals = [] } = block.props;
  const openGoalChat = useOpenGoalChat();

  const copy = async () => {
    await Clipboard.setStringAsync(url);
    haptic.success();
    Toast.show({ type: "success", text1: "نشانی کپی شد" });
  };

  return (
    <BlockCard>
      <BlockTitle>{title}</BlockTitle>
      <BlockHint>{message}</BlockHint>
      <Ltr selectable className="text-left font-bold">
        {url.replace(/^https?:\/\//i, "")}
      </Ltr>
      <BlockActions>
        <BlockButton label="باز کردن سایت" onPress={() => openWebLink(url)} />
        <BlockButton variant="secondary" label="کپی نشانی" onPress={() => void copy().catch(() => {})} />
        <BlockButton
          variant="secondary"
          label="ارسال"
          // Errors are ignored: some browsers cannot share, and closing the share sheet is not a failure.
          onPress={() => void Share.share({ message: url, url }).catch(() => {})}
        />
      </BlockActions>
      <View className="gap-2">
        {nextGoals.map(({ code, label }) => (
          <BlockButton
            key={code}
            variant="secondary"
            label={label}
            style={NATURAL_SIZE}
            onPress={() => void openGoalChat(code)}
          />
        ))}
        {nextSteps.map(({ value, label }) => (
          <BlockButton
            key={value}
            variant="secondary"
            label={label}
            style={NATURAL_SIZE}
            onPress={() => router.dismissTo(NEXT_STEP_ROUTES[value] ?? HOME)}
          />
        ))}
        <BlockButton label="ورود به پارمل" style={NATURAL_SIZE} onPress={() => router.dismissTo(HOME)} />
      </View>
    </BlockCard>
  );
}
