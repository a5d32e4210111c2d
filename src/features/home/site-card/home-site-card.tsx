/*
 * Draws the card for the shop's site, with its address, a preview, a button to open it and the
 * environment switch. HomeSiteCard waits for the current business, and SiteCard combines its kind
 * with the shop's start phase to choose the look. useSite supplies one URL and one open handler,
 * which the preview and the button share. PreparationNote adds a progress line for a sandbox
 * business while its site is being prepared.
 */
import ExternalLink from "lucide-react-native/icons/external-link";
import FlaskConical from "lucide-react-native/icons/flask-conical";
import Globe from "lucide-react-native/icons/globe";
import { ActivityIndicator, Linking, View } from "react-native";
import { usePermissions } from "@/core/access/permission-checks";
import type { BusinessSummary } from "@/core/session/business-store";
import { useCurrentBusiness } from "@/core/session/current-business";
import { isSandboxBusiness } from "@/domain/sandbox/businesses";
import { SANDBOX_COPY } from "@/domain/sandbox/sandbox-copy";
import { isSitePrepRunning } from "@/domain/sandbox/sandbox-model";
import { sandboxDomain, siteAddressOf, siteUrlOf } from "@/domain/sandbox/site-address";
import { useSandboxStatus } from "@/features/sandbox/api";
import { useShopStartPhase } from "@/features/shop-start/api";
import { AppButton } from "@/ui/app-button";
import { cn } from "@/ui/cn";
import { haptic } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { Toast } from "@/ui/toast";
import { useStoreUrl } from "./api";
import { SiteEnvironmentSwitch } from "./site-environment-switch";
import { SitePreview } from "./site-preview";

/** A preview of the shop's site, a button to open it, and the switch between the live shop and its practice copy. */
export function HomeSiteCard() {
  // Split from SiteCard so that the hooks there can rely on a business being present.
  const business = useCurrentBusiness();
  return business ? <SiteCard business={business} /> : null;
}

function SiteCard({ business }: { business: BusinessSummary }) {
  const { canAny } = usePermissions();
  const isSandbox = isSandboxBusiness(business);
  const isPublished = useShopStartPhase() === "after";
  // True just for a sandbox business after publishing, which gives the warning border, the flask
  // icon and the test title. Before publishing, a sandbox business gets the ordinary look.
  const isPractice = isSandbox && isPublished;
  // The open handler uses url, not address, so hiding the address below changes the text and the
  // accessibility labels but not what the buttons open.
  const { url, open } = useSite(business);
  // Hide the practice copy's URL until the shop is published. Otherwise the user might give it to customers, who would
  // end up in the practice copy.
  const address = isSandbox && !isPublished ? null : siteAddressOf(url);
  const { openSite, siteCardTitle, siteCardTestTitle } = SANDBOX_COPY;
  // The preview depends on the website permissions, while the button below it is drawn regardless,
  // so the site can be opened without them.
  return (
    <View
      className={cn(
        "gap-3 rounded-2xl border bg-surface p-4",
        isPractice ? "border-warning" : "border-border",
      )}
    >
      <View className="flex-row-reverse items-center gap-2">
        <Icon
          as={isPractice ? FlaskConical : Globe}
          size={18}
          color={isPractice ? "warningText" : "mutedForeground"}
        />
        <Text accessibilityRole="header" className="font-bold text-[15px]">
          {isPractice ? siteCardTestTitle : siteCardTitle}
        </Text>
        {address ? (
          <Text
            numberOfLines={1}
            ellipsizeMode="middle"
            style={ADDRESS}
            className="min-w-0 flex-1 text-[12px] text-muted-foreground"
          >
            {address}
          </Text>
        ) : null}
      </View>
      {canAny(["website.pages", "website.theme", "website.seo"]) ? (
        <SitePreview accessibilityLabel={address ? `باز کردن ${address}` : openSite} onPress={open} />
      ) : null}
      {isSandbox ? <PreparationNote /> : null}
      <AppButton
        variant="secondary"
        icon={ExternalLink}
        label={openSite}
        accessibilityLabel={address ? `${openSite}، ${address}` : openSite}
        onPress={open}
      />
      <SiteEnvironmentSwitch />
    </View>
  );
}

function useSite({ slug }: BusinessSummary) {
  const { data: storeUrl } = useStoreUrl();
  // storeUrl is undefined while loading or after a first failed load, and null if the service has
  // no URL. The ?? covers both by falling back to the domain built from the slug, so there is a
  // URL to open from the first render.
  const url = siteUrlOf(storeUrl ?? sandboxDomain(slug));
  const open = () => {
    haptic.impact();
    // openURL returns a promise that rejects if the link cannot be opened; the catch turns that
    // into a toast instead of an unhandled rejection.
    Linking.openURL(url).catch(() =>
      Toast.show({
        type: "error",
        text1: "سایت باز نشد",
        text2: "مرورگری برای باز کردن پیوند پیدا نشد.",
      }),
    );
  };
  return { url, open };
}

/** Shown while the server is still creating banners and posts for the site. */
function PreparationNote() {
  const { colors } = useTheme();
  // Called here rather than in SiteCard, so that this card asks for the status just for a sandbox
  // business. Both hooks must stay above the early return, since React needs the same hooks on
  // each render.
  const { data: status } = useSandboxStatus();
  // status is undefined until the query has data, hence the optional chaining.
  if (!isSitePrepRunning(status?.job)) return null;
  return (
    <View accessibilityLiveRegion="polite" className="flex-row-reverse items-center gap-2">
      <ActivityIndicator size="small" color={colors.accent} />
      <Text className="flex-1 text-[12px] text-muted-foreground">{SANDBOX_COPY.sitePrep}</Text>
    </View>
  );
}

/**
 * Keeps the address reading from left to right amid the right-to-left text around it.
 */
const ADDRESS = { writingDirection: "ltr", textAlign: "left" } as const;
