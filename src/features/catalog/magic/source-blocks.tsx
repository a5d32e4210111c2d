/*
 * Renders the cards that tell where product data came from: one for a single looked-up source and
 * one that lists web pages. Both pass an address through `safeSourceUrl` first, and only what it
 * returns can be pressed. A press goes to `open` from `useSourceLink`, and the card shows that
 * hook's `note` at its bottom when opening fails. Each card calls the hook itself, so a failure in
 * one does not show in the other.
 */
import ExternalLink from "lucide-react-native/icons/external-link";
import Globe from "lucide-react-native/icons/globe";
import Store from "lucide-react-native/icons/store";
import { type ReactNode, useState } from "react";
import { Linking, Pressable, View } from "react-native";
import { AlertLine } from "@/ui/alert-line";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { hostOf, safeSourceUrl } from "./safe-source-url";

/** Where the data of a looked-up product came from. */
export type ProductMagicLookupSource = {
  id: string | number;
  /**
   * A key of `PROVIDER_LABELS`, such as "TOROB", is shown by its label. A provider without a label
   * is shown as it is.
   */
  provider: string;
  sourceUrl?: string | null;
  title: string;
};

export type ProductMagicWebSource = { title?: string | null; url: string };

export const MARKETPLACE_LABELS: Record<string, string> = {
  DIGIKALA: "دیجی‌کالا",
  TOROB: "ترب",
  BASALAM: "باسلام",
};
/**
 * The spread brings in the marketplaces, so one that is added above gets its label here too.
 */
const PROVIDER_LABELS: Record<string, string> = { CATALOG: "فروشگاه شما", ...MARKETPLACE_LABELS };

function useSourceLink() {
  const [hasFailed, setHasFailed] = useState(false);
  // A new attempt clears the earlier failure, so the note goes away unless this attempt fails as
  // well. The rejection is caught here, which lets callers ignore the promise.
  const open = async (address: string) => {
    setHasFailed(false);
    await Linking.openURL(address).catch(() => setHasFailed(true));
  };
  const note = hasFailed ? <AlertLine text="بازکردن منبع ممکن نشد؛ دوباره امتحان کنید." /> : null;
  return { open, note };
}

const Block = ({ children }: { children: ReactNode }) => (
  <View className="gap-1 rounded-xl border border-border bg-surface p-3">{children}</View>
);

export function ProductMagicLookupSourceBlock({ source }: { source: ProductMagicLookupSource }) {
  const { open, note } = useSourceLink();
  const address = safeSourceUrl(source.sourceUrl);
  const provider = PROVIDER_LABELS[source.provider] ?? source.provider;
  return (
    <Block>
      <View className="min-h-8 flex-row-reverse items-center gap-2">
        <Icon
          as={source.provider === "CATALOG" ? Store : Globe}
          size={ICON_SIZE.sm}
          color="mutedForeground"
        />
        <Text numberOfLines={1} className="flex-1 text-[12px] text-muted-foreground">
          منبع اطلاعات: {provider}
        </Text>
        {address ? (
          <Pressable
            accessibilityRole="link"
            accessibilityLabel={`بازکردن منبع ${provider}`}
            hitSlop={8}
            onPress={() => open(address)}
            className="size-8 items-center justify-center active:opacity-60"
          >
            <Icon as={ExternalLink} size={ICON_SIZE.sm} color="link" />
          </Pressable>
        ) : null}
      </View>
      <Text className="text-[13px]">{source.title}</Text>
      {note}
    </Block>
  );
}

/** Links to the web pages that the server has read. Renders nothing if none of them is safe to open. */
export function ProductMagicWebSourcesBlock({ sources }: { sources: readonly ProductMagicWebSource[] }) {
  const { open, note } = useSourceLink();
  const links = sources.flatMap(({ title, url }) => {
    const address = safeSourceUrl(url);
    return address ? [{ address, title: title?.trim() || hostOf(address) }] : [];
  });
  // This return has to stay below the hook, because React needs the same hooks to run on each
  // render.
  if (links.length === 0) return null;
  return (
    <Block>
      <Text className="text-[12px] text-muted-foreground">منابع وب</Text>
      {links.map(({ address, title }, place) => (
        <Pressable
          // biome-ignore lint/suspicious/noArrayIndexKey: the server may list the same page twice
          key={place}
          accessibilityRole="link"
          accessibilityLabel={`بازکردن منبع ${title}`}
          onPress={() => open(address)}
          className="min-h-11 flex-row-reverse items-center gap-2 active:opacity-60"
        >
          <Icon as={ExternalLink} size={ICON_SIZE.sm} color="link" />
          <Text numberOfLines={2} className="flex-1 text-[13px] text-link">
            {title}
          </Text>
        </Pressable>
      ))}
      {note}
    </Block>
  );
}
