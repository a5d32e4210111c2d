/*
 * Lets the user type or pick a server address, test it and save it. The typed text is the source:
 * `address` is its normalized form, and the test, the save button and the highlight in the recent
 * list work from that. Saving goes through `target`: setting it opens the confirmation, and
 * confirming hands it to `apply`. Each edit of the text also resets the test, so a result isn't
 * shown beside an address that it doesn't belong to.
 */
import { useState } from "react";
import { Pressable, ScrollView, StyleSheet, View } from "react-native";
import {
  API_URL,
  clearRecentServers,
  DEFAULT_API_URL,
  normalizeServerUrl,
  readServerOverride,
} from "@/core/http/server-address";
import { logError } from "@/core/log";
import { useAuth } from "@/core/session/auth-store";
import { faNumber } from "@/domain/text/fa-number";
import { AppButton } from "@/ui/app-button";
import { cn } from "@/ui/cn";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { FormField } from "@/ui/form/form-field";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic } from "@/ui/haptic";
import { HeaderBackButton } from "@/ui/header/header-back-button";
import { MobileScreenHeader, MobileScreenHeaderPrimaryAction } from "@/ui/header/screen-header";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { FONT } from "@/ui/theme/fonts";
import type { ThemeColors } from "@/ui/theme/theme-colors";
import { useTheme } from "@/ui/theme/use-theme";
import { Toast } from "@/ui/toast";
import { useSafeBack } from "@/ui/use-safe-back";
import { applyServer } from "./apply-server";
import { type ProbeResult, probeServer } from "./probe-server";

/**
 * `idle` and `checking` exist on this screen only. The results of `probeServer` are part of the
 * union, so they can be stored as they are.
 */
type Probe = { state: "idle" } | { state: "checking" } | ProbeResult;

/**
 * One shared object, so setting it again on each keystroke leaves the state unchanged and React
 * can skip that update.
 */
const IDLE: Probe = { state: "idle" };

/** For development: lets the user choose the server that the app uses from its next start. */
export function DeveloperServerScreen() {
  const { isAuthenticated } = useAuth();
  const { colors } = useTheme();
  // The screen can be open before sign-in too, so the route given here depends on the session: a
  // signed-out user gets onboarding, not the dashboard.
  const goBack = useSafeBack(isAuthenticated ? "/(tabs)/dashboard" : "/onboarding");
  // The function itself is passed, so the stored choice is read once, when the screen opens. Code
  // that changes what is stored must read it again and call `setOverride`, or the list on the
  // screen stays old.
  const [override, setOverride] = useState(readServerOverride);
  const [text, setText] = useState(API_URL);
  const [probe, setProbe] = useState<Probe>(IDLE);
  // The address that waits for confirmation; `null` keeps the dialog closed. It is separate from
  // `text`, because the link to the default server asks about `DEFAULT_API_URL` without touching
  // the field.
  const [target, setTarget] = useState<string | null>(null);
  // Worked out in each render, not stored, so it can't fall out of step with the text. It is falsy
  // for text that can't be used as an address, and the buttons and the field's error rely on that.
  const address = normalizeServerUrl(text);
  const isOverridden = API_URL !== DEFAULT_API_URL;

  const { submit: apply, isSubmitting: isBusy } = useSubmitOnce(async (server: string) => {
    try {
      // A true result needs nothing more here. Otherwise the server is saved but the app has to be
      // reopened by hand, so the stored choice is read again and a toast asks the user to do it.
      if (await applyServer(server)) return;
      setOverride(readServerOverride());
      Toast.show({ type: "info", text1: "سرور ذخیره شد", text2: "برنامه را ببندید و دوباره باز کنید" });
    } catch (error) {
      logError("The server could not be changed:", error);
      haptic.error();
      Toast.show({ type: "error", text1: "خطا", text2: "سرور ذخیره نشد" });
    }
  });

  // Used both for typing and for picking a recent server. Going back to `IDLE` removes an outdated
  // result, and also makes a test that is still running drop its result.
  const edit = (next: string) => {
    setText(next);
    setProbe(IDLE);
  };

  // `probeServer` reports a failure as a result and doesn't throw, so the state can't get stuck at
  // `checking`.
  const test = async () => {
    // The button is already disabled in this case. The check also narrows `address` to a string
    // for the call below.
    if (!address) return;
    haptic.impact();
    // Each test makes its own object, which is compared by identity below. If the user starts test
    // A, edits the address and starts test B, A's late result finds B's object in the state and is
    // dropped. A shared constant would let A's result through.
    const checking: Probe = { state: "checking" };
    setProbe(checking);
    const result = await probeServer(address);
    // Do not display the result if the user has edited the URL in the meantime.
    setProbe((now) => (now === checking ? result : now));
    if (result.state === "ok") haptic.success();
    else haptic.error();
  };

  // Saving needs a valid address other than the one in use. A blank field shows no error, since
  // the error requires some text that can't be read as an address. The dialog's `onOpenChange`
  // acts on closing only, because opening is done by setting `target`.
  return (
    <View className="flex-1 bg-background">
      <MobileScreenHeader
        title="سرور برنامه"
        rightAction={<HeaderBackButton onPress={goBack} disabled={isBusy} />}
        leftAction={
          <MobileScreenHeaderPrimaryAction
            label="ذخیره"
            accessibilityLabel="ذخیره سرور و اجرای دوباره برنامه"
            disabled={!address || address === API_URL || isBusy}
            loading={isBusy}
            onPress={() => setTarget(address)}
          />
        }
      />
      <ScrollView
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        contentContainerClassName="gap-5 p-4 pb-12"
      >
        <Text className="text-muted-foreground">
          این صفحه برای توسعه و آزمایش است. برنامه به سروری که اینجا انتخاب کنید وصل می‌شود.
        </Text>
        <View className="rounded-2xl border border-border bg-surface px-4">
          <InfoRow colors={colors} label="سرور فعلی" value={API_URL} />
          <InfoRow
            colors={colors}
            label="وضعیت"
            value={isOverridden ? "تغییر داده شده" : "پیش‌فرض این نسخه"}
            valueColor={isOverridden ? colors.warningText : undefined}
            ltr={false}
          />
          <InfoRow colors={colors} label="سرور پیش‌فرض" value={DEFAULT_API_URL} isLast />
        </View>
        <FormField
          label="آدرس سرور"
          script="latin"
          placeholder="https://api.example.com"
          autoCapitalize="none"
          autoCorrect={false}
          keyboardType="url"
          textContentType="URL"
          editable={!isBusy}
          value={text}
          onChangeText={edit}
          error={text.trim() && !address ? "آدرس درست نیست" : undefined}
          hint="اگر http:// یا https:// ننویسید، https در نظر گرفته می‌شود."
        />
        <View className="flex-row-reverse items-center gap-3">
          <AppButton
            variant="secondary"
            label={probe.state === "checking" ? "در حال آزمایش" : "آزمایش اتصال"}
            disabled={!address || probe.state === "checking" || isBusy}
            onPress={test}
          />
          <ProbeLine probe={probe} />
        </View>
        {override.recent.length > 0 ? (
          <View className="gap-2">
            <View className="flex-row-reverse items-center justify-between">
              <Text className="font-bold text-[15px]">استفاده‌شده‌های قبلی</Text>
              <TextLink
                label="پاک کردن فهرست"
                disabled={isBusy}
                className="px-0"
                onPress={() => {
                  haptic.selection();
                  clearRecentServers();
                  // The state holds a copy of the stored list, so it has to be read after the
                  // clearing. In the opposite order, the old addresses would stay on the screen.
                  setOverride(readServerOverride());
                }}
              />
            </View>
            <RecentServers
              servers={override.recent}
              chosen={address}
              disabled={isBusy}
              onChoose={(server) => {
                haptic.selection();
                // Just fills the field, so the user can still test the address before saving it.
                edit(server);
              }}
            />
          </View>
        ) : null}
        {isOverridden ? (
          <TextLink
            label="بازگشت به سرور پیش‌فرض"
            disabled={isBusy}
            onPress={() => setTarget(DEFAULT_API_URL)}
          />
        ) : null}
      </ScrollView>
      <ConfirmDialog
        open={target !== null}
        onOpenChange={(open) => open || setTarget(null)}
        title="تغییر سرور"
        description={describeChange(target, isAuthenticated)}
        confirmLabel="ذخیره"
        cancelLabel="انصراف"
        onConfirm={() => target && apply(target)}
      />
    </View>
  );
}

/**
 * Builds the text of the confirmation. While the dialog is closed, `target` is `null` and the
 * general sentence is chosen. A signed-in user is also told that the change ends the current
 * session.
 */
function describeChange(target: string | null, isSignedIn: boolean): string {
  const restart =
    target === DEFAULT_API_URL
      ? "برنامه به سرور پیش‌فرض برمی‌گردد و دوباره باز می‌شود."
      : "برنامه با این سرور دوباره باز می‌شود.";
  return isSignedIn ? `${restart} از حساب فعلی خارج می‌شوید و باید دوباره وارد شوید.` : restart;
}

function ProbeLine({ probe }: { probe: Probe }) {
  if (probe.state === "ok") {
    const ms = faNumber(probe.ms);
    return <Text className="flex-1 font-num text-[13px] text-success">پاسخ داد · {ms} میلی‌ثانیه</Text>;
  }
  if (probe.state === "failed") {
    return <Text className="flex-1 font-num text-[13px] text-danger-text">{probe.reason}</Text>;
  }
  // Covers `idle` and `checking`. During a test, the label of the button next to this line shows
  // the progress.
  return null;
}

type RecentServersProps = {
  servers: string[];
  /**
   * The normalized address from the field, not the last row tapped. The highlight therefore
   * follows typing too: a row lights up as soon as the typed address equals it.
   */
  chosen: string | null;
  disabled: boolean;
  onChoose: (server: string) => void;
};

/**
 * The address is the row's key, so the list must not contain the same one twice. The separator is
 * drawn above each row but the first, so a single row has none.
 */
function RecentServers({ servers, chosen, disabled, onChoose }: RecentServersProps) {
  return (
    <View className="rounded-2xl border border-border bg-surface px-4">
      {servers.map((server, position) => (
        <Pressable
          key={server}
          accessibilityRole="button"
          accessibilityLabel={server}
          disabled={disabled}
          onPress={() => onChoose(server)}
          className={cn("min-h-12 justify-center", position > 0 && "border-t border-separator")}
        >
          <Text
            numberOfLines={1}
            className={cn("text-[13px] text-left", server === chosen && "text-link")}
            style={MONO}
          >
            {server}
          </Text>
        </Pressable>
      ))}
    </View>
  );
}

type InfoRowProps = {
  label: string;
  value: string;
  colors: ThemeColors;
  valueColor?: string;
  /** True for a URL, false for Persian text. */
  ltr?: boolean;
  /**
   * Leaves out the divider, which would otherwise sit right above the card's own border.
   */
  isLast?: boolean;
};

/**
 * `ltr` is true by default, as the rows mostly show addresses; the status row turns it off for its
 * Persian text. Without `valueColor`, the value takes the normal text colour.
 */
function InfoRow({ label, value, colors, valueColor, ltr = true, isLast = false }: InfoRowProps) {
  return (
    <View
      className="gap-1 py-3"
      style={!isLast && { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: colors.divider }}
    >
      <Text className="text-[12px] text-muted-foreground">{label}</Text>
      <Text
        selectable
        className={ltr ? "text-[13px] text-left" : "font-medium"}
        style={[ltr && MONO, { color: valueColor ?? colors.foreground }]}
      >
        {value}
      </Text>
    </View>
  );
}

/**
 * Shared by the recent servers and the address rows, so that addresses read from left to right
 * among the Persian text. `as const` keeps "ltr" a literal, which the style type requires.
 */
const MONO = { fontFamily: FONT.mono, writingDirection: "ltr" } as const;
