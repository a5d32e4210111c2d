/*
 * Draws the active business from the business store as one pressable card with its logo, name,
 * site address and the user's role. The role badge combines the store's current role with the role
 * key of the matching membership. Without a current business, nothing is drawn.
 */
import { Image } from "expo-image";
import { useRouter } from "expo-router";
import ArrowLeftRight from "lucide-react-native/icons/arrow-left-right";
import Store from "lucide-react-native/icons/store";
import { Pressable, View } from "react-native";
import { useBusinessStore } from "@/core/session/business-store";
import { memberRoleLabel } from "@/core/session/member-role-label";
import { businessDisplayName } from "@/domain/sandbox/businesses";
import { sandboxDomain } from "@/domain/sandbox/site-address";
import { Frosted } from "@/ui/frosted";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Ltr } from "@/ui/ltr";
import { Text } from "@/ui/text";
import { Divider } from "../kit/card";

/** The current business. Tapping it opens the list of businesses, to switch to another. */
export function ProfileBusinessCard() {
  const router = useRouter();
  // `hasMultipleBusinesses` is a function and must be called where it is used. Testing the
  // function itself would always be true, and would show the hint about switching to a user with
  // one business.
  const { currentBusiness, currentBusinessId, currentRole, businesses, hasMultipleBusinesses } =
    useBusinessStore();
  // This return has to stay below the hooks, because React needs the same hooks to run in each
  // render.
  if (!currentBusiness) return null;
  // This is `undefined` if no entry has the current id. The badge still appears then, since it
  // depends on `currentRole` alone, and `memberRoleLabel` gets no role key.
  const membership = businesses.find(({ businessId }) => businessId === currentBusinessId);
  const { slug, logoUrl } = currentBusiness;
  // A missing or empty `logoUrl` gives the store icon. The logo's box hides its overflow, so the
  // image follows the rounded corners. The card can be pressed with a single business too; just
  // the divider and the hint depend on there being several.
  return (
    <View className="gap-2">
      <Text className="font-bold text-[15px]">کسب‌وکار فعال</Text>
      <Frosted>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={`کسب‌وکار فعال: ${businessDisplayName(currentBusiness)}`}
          onPress={() => router.push("/onboarding/select-business?fromSettings=true")}
          className="gap-3 p-4 active:opacity-70"
        >
          <View className="flex-row-reverse items-center gap-3">
            <View className="size-12 items-center justify-center overflow-hidden rounded-xl bg-accent-soft">
              {logoUrl ? (
                <Image source={logoUrl} style={FILLS} contentFit="cover" />
              ) : (
                <Icon as={Store} size={ICON_SIZE.lg} color="accentSoftForeground" />
              )}
            </View>
            <View className="min-w-0 flex-1">
              <Text numberOfLines={2} className="font-medium">
                {businessDisplayName(currentBusiness)}
              </Text>
              <Ltr numberOfLines={1} className="text-[12px] leading-[18px] text-muted-foreground">
                {sandboxDomain(slug)}
              </Ltr>
            </View>
            {currentRole ? (
              <Text className="rounded-full bg-accent-soft px-2.5 py-0.5 text-[12px] text-accent-soft-foreground">
                {memberRoleLabel(currentRole, membership?.roleKey)}
              </Text>
            ) : null}
          </View>
          {hasMultipleBusinesses() ? (
            <>
              <Divider />
              <View className="flex-row-reverse items-center gap-2">
                <Icon as={ArrowLeftRight} size={ICON_SIZE.sm} color="mutedForeground" />
                <Text className="text-[12px] text-muted-foreground">برای تغییر کسب‌وکار ضربه بزنید</Text>
              </View>
            </>
          ) : null}
        </Pressable>
      </Frosted>
    </View>
  );
}

/**
 * Makes the logo as large as its box. `as const` keeps "100%" a literal type, since the style type
 * doesn't accept a plain `string` as a width.
 */
const FILLS = { width: "100%", height: "100%" } as const;
