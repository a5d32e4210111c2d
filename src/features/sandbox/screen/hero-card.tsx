/*
 * Renders the card that introduces the practice copy. A `domain` of null stands for a shop without
 * a copy, and that one test picks the tone, the icon colors and the text, and whether `DomainRow`
 * appears. `isInside` changes only the heading.
 */
import ExternalLink from "lucide-react-native/icons/external-link";
import FlaskConical from "lucide-react-native/icons/flask-conical";
import { Linking, Pressable, View } from "react-native";
import { SANDBOX_COPY } from "@/domain/sandbox/sandbox-copy";
import { siteUrlOf } from "@/domain/sandbox/site-address";
import { cn } from "@/ui/cn";
import { withImpact } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { Card } from "./card";

type HeroCardProps = { domain: string | null; isInside: boolean; liveName: string };

/** Explains what a practice copy is, and shows whether the shop has one. */
export function HeroCard({ domain, isInside, liveName }: HeroCardProps) {
  const { inside, statusOn, statusOnHint, whatIsTitle, whatIs } = SANDBOX_COPY;
  // This title is used only if the user is outside the copy. With `domain` null and `isInside`
  // false, the heading is `whatIsTitle`. With `isInside` true, it is `inside(liveName)`, whatever
  // `domain` is.
  const title = domain === null ? whatIsTitle : statusOn;
  return (
    <Card tone={domain === null ? "plain" : "sandbox"}>
      <View className="flex-row-reverse items-center gap-3">
        <View
          className={cn(
            "size-12 items-center justify-center rounded-xl",
            domain === null ? "bg-accent-soft" : "bg-warning",
          )}
        >
          <Icon
            as={FlaskConical}
            size={24}
            color={domain === null ? "accentSoftForeground" : "warningForeground"}
          />
        </View>
        <Text accessibilityRole="header" className="flex-1 font-bold text-[17px]">
          {isInside ? inside(liveName) : title}
        </Text>
      </View>
      <Text className="text-[13px] text-muted-foreground">{domain === null ? whatIs : statusOnHint}</Text>
      {domain === null ? null : <DomainRow domain={domain} />}
    </Card>
  );
}

function DomainRow({ domain }: { domain: string }) {
  // `openURL` rejects if the address can't be opened. The empty `catch` keeps that from becoming
  // an unhandled rejection, and the user gets no message.
  const open = withImpact(() => Linking.openURL(siteUrlOf(domain)).catch(() => {}));
  return (
    <Pressable
      accessibilityRole="link"
      accessibilityLabel={`باز کردن ${domain}`}
      onPress={open}
      className="min-h-11 flex-row-reverse items-center gap-2 rounded-xl bg-surface-secondary px-3 active:opacity-70"
    >
      <Icon as={ExternalLink} size={16} color="link" />
      <Text className="text-[12px] text-muted-foreground">{SANDBOX_COPY.domainLabel}</Text>
      <Text
        numberOfLines={1}
        ellipsizeMode="middle"
        style={LTR}
        className="flex-1 font-medium text-[13px] text-link"
      >
        {domain}
      </Text>
    </Pressable>
  );
}

/**
 * Keeps the domain left to right among the Persian text. The constant may stand below `DomainRow`
 * because it is read only on rendering, when the whole module has run.
 */
const LTR = { writingDirection: "ltr" } as const;
