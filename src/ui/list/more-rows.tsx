import { ActivityIndicator } from "react-native";
import { loadMore, type Pages } from "@/core/load-more";
import { TextLink } from "../text-link";
import { useTheme } from "../theme/use-theme";

/** The foot of a list whose next rows are on their way, or did not come. */
export function MoreRows({ pages }: { pages: Pages }) {
  const { colors } = useTheme();
  if (pages.isFetchingNextPage) return <ActivityIndicator color={colors.link} className="py-4" />;
  if (!pages.isFetchNextPageError) return null;
  return <TextLink label="ادامهٔ فهرست نیامد؛ تلاش مجدد" onPress={() => loadMore(pages)} />;
}
