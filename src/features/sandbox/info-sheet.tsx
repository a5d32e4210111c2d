/*
 * Builds the sheet that tells users they are in a practice copy, with one body for the time before
 * the shop is published and another for afterwards. The owner holds the open flag, and the sheet
 * is visible only while that flag is set and the current business is a practice copy. Buttons that
 * lead elsewhere from the sheet go through `closeThen`, which both bodies receive, while the site
 * link in the practice body opens directly and leaves the sheet open.
 */
import { router } from "expo-router";
import { openBrowserAsync, WebBrowserPresentationStyle } from "expo-web-browser";
import ArrowRight from "lucide-react-native/icons/arrow-right";
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import ExternalLink from "lucide-react-native/icons/external-link";
import FlaskConical from "lucide-react-native/icons/flask-conical";
import Globe from "lucide-react-native/icons/globe";
import Settings from "lucide-react-native/icons/settings";
import Store from "lucide-react-native/icons/store";
import Users from "lucide-react-native/icons/users";
import { useEffect } from "react";
import { Linking, Pressable, View } from "react-native";
import { useCurrentBusiness } from "@/core/session/current-business";
import { SANDBOX_COPY } from "@/domain/sandbox/sandbox-copy";
import { sandboxDomain, siteUrlOf } from "@/domain/sandbox/site-address";
import { useShopStartPhase, useShopStartState } from "@/features/shop-start/api";
import { shopStartSiteUrl } from "@/features/shop-start/records";
import { AppButton } from "@/ui/app-button";
import { cn } from "@/ui/cn";
import { haptic, withImpact } from "@/ui/haptic";
import { Icon, type IconComponent } from "@/ui/icon";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { useAfterClosing } from "@/ui/sheet/use-after-closing";
import { Text } from "@/ui/text";
import { NotHereCard } from "./not-here-card";
import { openSandboxScreen } from "./open-places";
import { useIsSandbox, useSandboxSwitch } from "./use-sandbox-switch";

type SandboxInfoSheetProps = { isOpen: boolean; onClose: () => void };
/**
 * Turns an action into a press handler that also closes the sheet.
 */
type CloseThen = (action: () => unknown) => () => void;

/**
 * Explains the practice copy that the user is in, and what does not happen there, such as real payments. Lets the user
 * publish the shop or, if the shop is already published, return to it.
 */
export function SandboxInfoSheet({ isOpen, onClose }: SandboxInfoSheetProps) {
  const isSandbox = useIsSandbox();
  const phase = useShopStartPhase();
  const afterClosing = useAfterClosing(isOpen);

  // Leaving the practice copy hides the sheet but does not change the owner's flag. Without this
  // call the flag would stay set, and the sheet would open by itself the next time the user
  // entered a practice copy.
  useEffect(() => {
    if (isOpen && !isSandbox) onClose();
  }, [isOpen, isSandbox, onClose]);

  // The action is not run here. It is handed to `afterClosing` first, and only then is the owner
  // asked to close the sheet.
  const closeThen: CloseThen = (action) => () => {
    haptic.impact();
    afterClosing(action);
    onClose();
  };
  // Any phase other than `before` gets the practice title, but a body is drawn only for `before`
  // and `after`.
  const title = phase === "before" ? SANDBOX_COPY.prePublishTitle : SANDBOX_COPY.title;
  return (
    <AppSheet isOpen={isOpen && isSandbox} onClose={onClose} title={title}>
      <View className="gap-3">
        {phase === "before" ? <BeforePublishing closeThen={closeThen} /> : null}
        {phase === "after" ? <Practice closeThen={closeThen} /> : null}
      </View>
    </AppSheet>
  );
}

function BeforePublishing({ closeThen }: { closeThen: CloseThen }) {
  const business = useCurrentBusiness();
  const { data: state } = useShopStartState();
  // A state that has not loaded counts as not publishable. Until publishing is possible, the
  // button for seeing the site is the primary one; after that it becomes secondary to the publish
  // button.
  const canPublish = state?.canPublish === true && state.stage === "site";
  // The slug is used only while the shop-start state is absent. Once there is a state, its address
  // counts even if it is empty, and the button is then disabled.
  const siteUrl = state ? shopStartSiteUrl(state) : business && siteUrlOf(sandboxDomain(business.slug));
  // The button is disabled without an address, so a press does not reach the fallback. A browser
  // that fails to open is ignored without a message.
  const seeSite = closeThen(() =>
    openBrowserAsync(siteUrl ?? "", { presentationStyle: WebBrowserPresentationStyle.PAGE_SHEET }).catch(
      () => {},
    ),
  );
  return (
    <>
      <Banner icon={Store} text={SANDBOX_COPY.prePublish} />
      <NotHereCard title={SANDBOX_COPY.prePublishNotHereTitle} />
      {canPublish ? (
        <AppButton
          size="lg"
          icon={Globe}
          label={SANDBOX_COPY.publish}
          onPress={closeThen(() => router.push("/capture/publish"))}
        />
      ) : null}
      <AppButton
        size="lg"
        variant={canPublish ? "secondary" : "primary"}
        icon={ExternalLink}
        label={SANDBOX_COPY.seeSite}
        disabled={!siteUrl}
        onPress={seeSite}
      />
    </>
  );
}

/**
 * A business without a slug gets no site link, since the host is derived from the slug. The way
 * back is disabled while a switch is under way or when the user is not in a practice copy.
 */
function Practice({ closeThen }: { closeThen: CloseThen }) {
  const { current, isSandbox, busy, leaveSandbox } = useSandboxSwitch();
  return (
    <>
      <Banner icon={FlaskConical} text={SANDBOX_COPY.practice} isWarning />
      <NotHereCard title={SANDBOX_COPY.notHereTitle} />
      {current?.slug ? <SiteLink host={sandboxDomain(current.slug)} /> : null}
      <View className="flex-row-reverse items-center gap-2 px-1">
        <Icon as={Users} size={16} color="mutedForeground" />
        <Text className="flex-1 text-[12px] text-muted-foreground">{SANDBOX_COPY.onlyYou}</Text>
      </View>
      <AppButton
        size="lg"
        icon={ArrowRight}
        label={SANDBOX_COPY.backToLive}
        disabled={busy || !isSandbox}
        onPress={closeThen(leaveSandbox)}
      />
      <Pressable
        accessibilityRole="button"
        onPress={closeThen(openSandboxScreen)}
        className="min-h-11 flex-row-reverse items-center gap-2 px-1"
      >
        <Icon as={Settings} size={16} color="accent" />
        <Text className="flex-1 font-medium text-link">{SANDBOX_COPY.settings}</Text>
        <Icon as={ChevronLeft} size={16} color="mutedForeground" />
      </Pressable>
    </>
  );
}

/**
 * `isWarning` changes the background, icon and text colours together, because the warning
 * foreground is meant for the warning background.
 */
function Banner({
  icon,
  text,
  isWarning = false,
}: {
  icon: IconComponent;
  text: string;
  isWarning?: boolean;
}) {
  return (
    <View
      className={cn(
        "flex-row-reverse items-center gap-3 rounded-2xl p-4",
        isWarning ? "bg-warning" : "bg-accent-soft",
      )}
    >
      <Icon as={icon} color={isWarning ? "warningForeground" : "accent"} />
      <Text className={cn("flex-1 text-[13px]", isWarning && "text-warning-foreground")}>{text}</Text>
    </View>
  );
}

/**
 * Hands the address to the system through `Linking`, unlike the site button before publishing,
 * which opens a browser sheet within the app.
 */
function SiteLink({ host }: { host: string }) {
  const open = withImpact(() => Linking.openURL(siteUrlOf(host)).catch(() => {}));
  return (
    <Pressable
      accessibilityRole="link"
      accessibilityLabel={`باز کردن ${host}`}
      onPress={open}
      className="flex-row-reverse items-center gap-3 rounded-2xl border border-border bg-surface p-4"
    >
      <Icon as={ExternalLink} color="accent" />
      <View className="flex-1">
        <Text numberOfLines={1} style={HOST} className="font-medium text-link">
          {host}
        </Text>
        <Text className="text-[12px] text-muted-foreground">{SANDBOX_COPY.siteCaption}</Text>
      </View>
    </Pressable>
  );
}

/**
 * Keeps the domain in left-to-right order within the right-to-left layout. Being declared after
 * `SiteLink` is harmless, as it is read only at render time.
 */
const HOST = { writingDirection: "ltr" } as const;
