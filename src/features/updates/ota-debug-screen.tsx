/*
 * Reads the update status once after mounting and shows it as labelled rows followed by log lines.
 * The state has three forms, which the body must tell apart: undefined while reading, null if
 * there is no module or the read failed, and otherwise the status itself.
 */
import Constants from "expo-constants";
import { useEffect, useState } from "react";
import { ScrollView, View } from "react-native";
import { logWarning } from "@/core/log";
import { HeaderBackButton } from "@/ui/header/header-back-button";
import { MobileScreenHeader } from "@/ui/header/screen-header";
import { Text } from "@/ui/text";
import { useSafeBack } from "@/ui/use-safe-back";
import { readUpdateStatus, type UpdateStatus } from "./update-status";

const VARIANTS = ["development", "preview"];

/** For developers: which update a test build runs, and the last hour of the update module's log. */
export function OtaDebugScreen() {
  const goBack = useSafeBack();
  const [status, setStatus] = useState<UpdateStatus | null>();

  useEffect(() => {
    // Set by the cleanup, so a read that finishes after unmount does not touch the state.
    let gone = false;
    // The failure is turned into null before the result is stored. Otherwise the state would stay
    // undefined and the screen would show the reading text forever.
    readUpdateStatus()
      .catch((error) => {
        logWarning("The update status could not be read:", error);
        return null;
      })
      .then((read) => gone || setStatus(read));
    return () => {
      gone = true;
    };
  }, []);

  return (
    <View className="flex-1 bg-background">
      <MobileScreenHeader
        title="وضعیت به‌روزرسانی (توسعه)"
        sideSlotWidth={48}
        rightAction={<HeaderBackButton onPress={goBack} />}
      />
      <ScrollView contentContainerClassName="gap-3 p-4 pb-12">
        <StatusBody status={status} />
      </ScrollView>
    </View>
  );
}

function StatusBody({ status }: { status: UpdateStatus | null | undefined }) {
  // A missing variant is undefined, which is not in the list, so such a build shows this text too.
  // The parent reads the status in any case.
  if (!VARIANTS.includes(Constants.expoConfig?.extra?.appVariant)) {
    return <Text>این صفحه فقط در نسخه‌های توسعه و پیش‌نمایش فعال است.</Text>;
  }
  // Must come before the check for a missing status below, which would also match null and show it
  // as still loading.
  if (status === null) {
    return (
      <Text>ماژول به‌روزرسانی در این محیط در دسترس نیست: برنامهٔ مشترک توسعه، وب یا نسخهٔ نصب‌شدهٔ قدیمی.</Text>
    );
  }
  if (!status) return <Text>در حال خواندن…</Text>;
  return (
    <>
      {status.rows.map(([label, value]) => (
        <View key={label}>
          <Label>{label}</Label>
          <Value>{value}</Value>
        </View>
      ))}
      <Label>log entries (1h)</Label>
      {status.log.map((line, position) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the lines never change, and two may be alike
        <Value key={position}>{line}</Value>
      ))}
    </>
  );
}

/**
 * Direction and alignment are fixed, because these technical names read from left to right, unlike
 * the Persian text around them.
 */
function Label({ children }: { children: string }) {
  return (
    <Text className="text-[12px] text-left text-muted-foreground" style={{ writingDirection: "ltr" }}>
      {children}
    </Text>
  );
}

/**
 * Selectable, so that an id or a log line can be copied.
 */
function Value({ children }: { children: string }) {
  return (
    <Text
      selectable
      className="text-[13px] text-left"
      style={{ writingDirection: "ltr", fontVariant: ["tabular-nums"] }}
    >
      {children}
    </Text>
  );
}
