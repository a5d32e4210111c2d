/*
 * Shows how many SMS segments the shop has left, with a help text that opens on demand. The credit
 * comes in as a prop and must not be null, so the parent has to handle settings without credit. At
 * most one warning is shown, and blocked sending takes precedence over a low balance.
 */
import Wallet from "lucide-react-native/icons/wallet";
import { View } from "react-native";
import { faNumber } from "@/domain/text/fa-number";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { SettingsCard } from "../kit/card";
import { HelpBox, HelpToggle, useOpenHelp } from "../kit/help";
import { Notice } from "../kit/notice";
import { isSmsSendingBlocked, type SmsCreditStatus } from "./api";

const HELP =
  "پیامک ورود مشتری به فروشگاه و پیامک‌های مربوط به سفارش از اعتبار کسب‌وکار کم می‌شوند. هر ارسال به اندازه بخش‌های متن و تعداد گیرنده‌ها از اعتبار کم می‌شود. خرید اعتبار پس از تأیید پرداخت ثبت می‌شود.";

/** The shop's remaining SMS credit, with a warning if it is low or used up. */
export function SmsBalanceCard({ credit }: { credit: SmsCreditStatus }) {
  const { openHelp, toggleHelp } = useOpenHelp<"credit">();
  const isHelpOpen = openHelp === "credit";
  // The server's flag wins over the balance when it is set. With a balance of 0, `blocked: null`
  // gives true, but `blocked: false` gives false, and then only `lowBalance` can bring up a
  // warning.
  const isBlocked = isSmsSendingBlocked(credit);
  return (
    <SettingsCard className="gap-3">
      <View className="flex-row-reverse items-center gap-3">
        <View className="size-11 items-center justify-center rounded-xl bg-accent-soft">
          <Icon as={Wallet} color="accentSoftForeground" />
        </View>
        <View className="min-w-0 flex-1">
          <Text className="text-[12px] text-muted-foreground">اعتبار پیامک</Text>
          <Text className="font-num-bold text-[17px]">{`${faNumber(credit.balance)} پیامک`}</Text>
        </View>
        <HelpToggle
          label="اعتبار پیامک چگونه شارژ می‌شود"
          hint={HELP}
          isOpen={isHelpOpen}
          onPress={() => toggleHelp("credit")}
        />
      </View>
      {isHelpOpen ? <HelpBox text={HELP} /> : null}
      {isBlocked ? (
        <Notice tone="warning" text="اعتبار تمام شده است و هیچ پیامکی برای مشتریان ارسال نمی‌شود." />
      ) : credit.lowBalance ? (
        <Notice tone="warning" text="اعتبار رو به اتمام است و به‌زودی ارسال پیامک متوقف می‌شود." />
      ) : null}
    </SettingsCard>
  );
}
