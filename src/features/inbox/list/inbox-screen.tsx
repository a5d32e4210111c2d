import { useLocalSearchParams } from "expo-router";
import Funnel from "lucide-react-native/icons/funnel";
import MessagesSquare from "lucide-react-native/icons/messages-square";
import { useMemo, useState } from "react";
import { View } from "react-native";
import type { InboxFilters, InboxView } from "@/domain/inbox/records";
import { MobileScreenHeaderActionButton } from "@/ui/header/screen-header";
import { Icon } from "@/ui/icon";
import { SegmentedTabs } from "@/ui/segmented-tabs";
import { useTheme } from "@/ui/theme/use-theme";
import { useDebouncedValue } from "@/ui/use-debounced-value";
import { InboxHeader } from "../inbox-header";
import { useTags } from "../inbox-queries";
import { useInboxAccess } from "../use-inbox-access";
import { ActiveFilters } from "./active-filters";
import { filterFromParams, isDefaultFilter, STATUSES } from "./filter-value";
import { InboxFilterSheet } from "./inbox-filter-sheet";
import { InboxList } from "./inbox-list";
import { VIEWS } from "./views";

const SEARCH_DELAY_MS = 300;

/** The shop's conversations with customers, from all channels. */
export function InboxScreen() {
  const params = useLocalSearchParams<{ status?: string; tags?: string; needsReply?: string }>();
  const [view, setView] = useState<InboxView>("all");
  const [filter, setFilter] = useState(() => filterFromParams(params));
  const [isFilterOpen, setIsFilterOpen] = useState(false);
  const [isSearchOpen, setIsSearchOpen] = useState(false);
  const [query, setQuery] = useState("");
  const search = useDebouncedValue(query, SEARCH_DELAY_MS).trim();
  const filters = useMemo<InboxFilters>(() => {
    // Unless a filter is set, search all statuses, because the conversation may have been closed long ago.
    const statuses = search && isDefaultFilter(filter) ? STATUSES : filter.statuses;
    return { view, ...filter, statuses, search };
  }, [view, filter, search]);

  const access = useInboxAccess();
  const { tags, byId } = useTags(access.ready && access.canView);
  return (
    <View className="flex-1 bg-background">
      <InboxHeader
        title="گفتگوها"
        icon={MessagesSquare}
        fallbackHref="/(tabs)/dashboard"
        search={{
          query,
          onChange: setQuery,
          open: isSearchOpen,
          onOpenChange: setIsSearchOpen,
          placeholder: "جستجوی نام یا نام کاربری مشتری",
        }}
        actions={<FilterButton isActive={!isDefaultFilter(filter)} onPress={() => setIsFilterOpen(true)} />}
      />
      <View className="px-4 py-3">
        <SegmentedTabs options={VIEWS} value={view} onChange={setView} accessibilityLabel="نمای گفتگوها" />
      </View>
      <ActiveFilters value={filter} tagsById={byId} onChange={setFilter} />
      <InboxList filters={filters} access={access} tagsById={byId} />
      <InboxFilterSheet
        isOpen={isFilterOpen}
        onClose={() => setIsFilterOpen(false)}
        value={filter}
        tags={tags}
        onApply={setFilter}
      />
    </View>
  );
}

function FilterButton({ isActive, onPress }: { isActive: boolean; onPress: () => void }) {
  const { colors } = useTheme();
  return (
    <MobileScreenHeaderActionButton
      accessibilityLabel={isActive ? "فیلتر گفتگوها (فعال)" : "فیلتر گفتگوها"}
      hitSlop={2}
      onPress={onPress}
      style={{ borderRadius: 12, backgroundColor: isActive ? colors.accent : colors.accentSoft }}
    >
      <Icon as={Funnel} color={isActive ? "accentForeground" : "accentSoftForeground"} />
    </MobileScreenHeaderActionButton>
  );
}
