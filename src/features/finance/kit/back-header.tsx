import type { Href } from "expo-router";
import type { ReactNode } from "react";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { HeaderBackButton } from "@/ui/header/header-back-button";
import { MOBILE_HEADER_TITLE_PILL_CLASS, MobileListHeaderTitle } from "@/ui/header/header-content";
import {
  FadeInRow,
  type HeaderSearch,
  HeaderSearchButton,
  HeaderSearchRow,
} from "@/ui/header/header-search-row";
import type { IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useSafeBack } from "@/ui/use-safe-back";
import { FINANCE_ROUTES } from "../core/routes";

type FinanceBackHeaderProps = {
  title: string;
  icon?: IconComponent;
  subtitle?: string;
  search?: HeaderSearch & { placeholder?: string };
  actions?: ReactNode;
  /** The screen that the back button opens if there is no previous one, for example after opening a link. */
  fallbackHref?: Href;
};

/** The header of a finance screen. It can turn into a search field, whose text is held by the screen. */
export function FinanceBackHeader({
  title,
  icon,
  subtitle,
  search,
  actions,
  fallbackHref = FINANCE_ROUTES.home,
}: FinanceBackHeaderProps) {
  const goBack = useSafeBack(fallbackHref);
  const paddingTop = useSafeAreaInsets().top + 12;
  const isSearching = search !== undefined && (search.open || search.query !== "");
  const placeholder = search?.placeholder ?? `جستجو در ${title}`;
  return (
    <View className="border-b border-border bg-background px-4 pb-3" style={{ paddingTop }}>
      <FadeInRow key={isSearching ? "search" : "title"}>
        {isSearching ? (
          <HeaderSearchRow {...search} placeholder={placeholder} />
        ) : (
          <View className="min-h-12 flex-row-reverse items-center gap-2">
            <HeaderBackButton onPress={goBack} />
            <View className="min-w-0 flex-1 flex-row-reverse">
              <View className={`${MOBILE_HEADER_TITLE_PILL_CLASS} min-w-0 shrink`}>
                <MobileListHeaderTitle title={title} icon={icon} fit />
              </View>
            </View>
            {actions}
            {search ? (
              <HeaderSearchButton label={placeholder} onPress={() => search.onOpenChange(true)} />
            ) : null}
          </View>
        )}
      </FadeInRow>
      {subtitle && !isSearching ? (
        <Text numberOfLines={1} className="mt-1 text-[12px] text-muted-foreground">
          {subtitle}
        </Text>
      ) : null}
    </View>
  );
}
