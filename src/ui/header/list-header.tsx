import Funnel from "lucide-react-native/icons/funnel";
import Plus from "lucide-react-native/icons/plus";
import type { ReactNode } from "react";
import { StyleSheet } from "react-native";
import { Icon, type IconComponent } from "../icon";
import { useTheme } from "../theme/use-theme";
import { MobileHeaderContent, TabHeaderFrame } from "./header-content";
import { FadeInRow, HeaderSearchButton, HeaderSearchRow } from "./header-search-row";
import { MobileScreenHeaderActionButton } from "./screen-header";

type MobileListHeaderProps = {
  title: string;
  icon?: IconComponent;
  titleControl?: ReactNode;
  searchQuery: string;
  onSearchChange: (query: string) => void;
  searchOpen: boolean;
  onSearchOpenChange: (open: boolean) => void;
  searchPlaceholder?: string;
  onFilterPress?: () => void;
  filterActive?: boolean;
  onAddPress?: () => void;
  addAccessibilityLabel?: string;
  extraActions?: ReactNode;
};

/** The header of a list tab: title and buttons, or the search field in their place. */
export function MobileListHeader(props: MobileListHeaderProps) {
  const isSearching = props.searchOpen || props.searchQuery !== "";
  return (
    <TabHeaderFrame>
      <FadeInRow key={isSearching ? "search" : "title"}>
        {isSearching ? (
          <HeaderSearchRow
            query={props.searchQuery}
            onChange={props.onSearchChange}
            open={props.searchOpen}
            onOpenChange={props.onSearchOpenChange}
            placeholder={props.searchPlaceholder ?? `جستجو در ${props.title}`}
          />
        ) : (
          <TitleRow {...props} />
        )}
      </FadeInRow>
    </TabHeaderFrame>
  );
}

function TitleRow({
  title,
  icon,
  titleControl,
  onSearchOpenChange,
  onFilterPress,
  filterActive = false,
  onAddPress,
  addAccessibilityLabel,
  extraActions,
}: MobileListHeaderProps) {
  const { colors } = useTheme();
  const filled = (backgroundColor: string) => [styles.button, { backgroundColor }];
  return (
    <MobileHeaderContent
      title={title}
      icon={icon}
      titleControl={titleControl}
      actions={
        <>
          {extraActions}
          <HeaderSearchButton label={`جستجو در ${title}`} onPress={() => onSearchOpenChange(true)} />
          {onFilterPress ? (
            <MobileScreenHeaderActionButton
              accessibilityLabel={`فیلترهای ${title}`}
              aria-selected={filterActive}
              hitSlop={2}
              onPress={onFilterPress}
              style={filled(filterActive ? colors.accentSoft : colors.surface2)}
            >
              <Icon as={Funnel} color={filterActive ? "accentSoftForeground" : "link"} />
            </MobileScreenHeaderActionButton>
          ) : null}
          {onAddPress ? (
            <MobileScreenHeaderActionButton
              accessibilityLabel={addAccessibilityLabel}
              hitSlop={2}
              onPress={onAddPress}
              style={filled(colors.accent)}
            >
              <Icon as={Plus} color="accentForeground" />
            </MobileScreenHeaderActionButton>
          ) : null}
        </>
      }
    />
  );
}

const styles = StyleSheet.create({
  button: { borderRadius: 12 },
});
