/*
 * Draws the top bar of the inbox screens and switches it between a title row and a search field.
 * `InboxHeader` derives the mode from the `search` prop and keeps no state of its own, so the
 * parent must update `open` and `query`. `TitleRow` adds the back button and receives the search
 * button as its child, next to the screen's own actions.
 */
import ArrowRight from "lucide-react-native/icons/arrow-right";
import type { ReactNode } from "react";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { cn } from "@/ui/cn";
import { MOBILE_HEADER_TITLE_PILL_CLASS, MobileListHeaderTitle } from "@/ui/header/header-content";
import {
  FadeInRow,
  type HeaderSearch,
  HeaderSearchButton,
  HeaderSearchRow,
} from "@/ui/header/header-search-row";
import { MobileScreenHeaderActionButton } from "@/ui/header/screen-header";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useIsNarrow } from "@/ui/use-is-narrow";
import { useSafeBack } from "@/ui/use-safe-back";
import { INBOX_ROUTES } from "./texts";

type InboxHeaderProps = {
  title: string;
  icon: IconComponent;
  subtitle?: string;
  /** If omitted, there is no search button. */
  search?: HeaderSearch & { placeholder?: string };
  /**
   * Shown before the search button, and hidden together with the title during a search.
   */
  actions?: ReactNode;
  /** Where the back button leads if there is no previous screen. The default is the conversation list. */
  fallbackHref?: "/conversations" | "/(tabs)/dashboard";
};

/** The header of the conversation list and of a thread. During a search, it shows only the search field. */
export function InboxHeader({ search, subtitle, ...props }: InboxHeaderProps) {
  const { top } = useSafeAreaInsets();
  // Also the accessible label of the search button, so that both modes name the same search.
  const placeholder = search?.placeholder ?? `جستجو در ${props.title}`;
  // A remaining query counts as a search even when `open` is false; otherwise the list would stay
  // filtered with no visible reason.
  const isSearching = search !== undefined && (search.open || search.query !== "");
  // The top inset is added to the padding to keep the content below the status bar. The `key`
  // changes with the mode, so React mounts a new `FadeInRow` at each switch instead of updating
  // the old one.
  return (
    <View className="border-b border-border bg-background px-4 pb-3" style={{ paddingTop: top + 12 }}>
      <FadeInRow key={isSearching ? "search" : "title"}>
        {isSearching ? (
          <HeaderSearchRow {...search} placeholder={placeholder} />
        ) : (
          <TitleRow {...props}>
            {search ? (
              <HeaderSearchButton label={placeholder} onPress={() => search.onOpenChange(true)} />
            ) : null}
          </TitleRow>
        )}
      </FadeInRow>
      {subtitle && !isSearching ? (
        <Text numberOfLines={1} className="mt-1 font-num text-[12px] text-muted-foreground">
          {subtitle}
        </Text>
      ) : null}
    </View>
  );
}

/**
 * Picked from the header's props, so that the two cannot drift apart. `children` holds the search
 * button, or null.
 */
type TitleRowProps = Pick<InboxHeaderProps, "title" | "icon" | "actions" | "fallbackHref"> & {
  children: ReactNode;
};

function TitleRow({ title, icon, actions, fallbackHref = INBOX_ROUTES.list, children }: TitleRowProps) {
  const goBack = useSafeBack(fallbackHref);
  // On a narrow screen the gaps shrink and the title loses its icon, which leaves more room for
  // the text.
  const isNarrow = useIsNarrow();
  return (
    <View className={cn("min-h-12 flex-row-reverse items-center", isNarrow ? "gap-1" : "gap-2")}>
      <MobileScreenHeaderActionButton accessibilityLabel="بازگشت" hitSlop={2} onPress={goBack}>
        <Icon as={ArrowRight} size={ICON_SIZE.lg} />
      </MobileScreenHeaderActionButton>
      <View className="min-w-0 flex-1 flex-row-reverse">
        <View className={`${MOBILE_HEADER_TITLE_PILL_CLASS} shrink`}>
          <MobileListHeaderTitle fit title={title} icon={isNarrow ? undefined : icon} />
        </View>
      </View>
      <View className={cn("flex-row-reverse items-center", isNarrow ? "gap-1" : "gap-2")}>
        {actions}
        {children}
      </View>
    </View>
  );
}
