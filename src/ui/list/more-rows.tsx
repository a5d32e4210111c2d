import { ActivityIndicator, View } from "react-native";
import { loadMore, type Pages } from "@/core/load-more";
import { TextLink } from "../text-link";
import { useTheme } from "../theme/use-theme";

/** The foot of a list whose next rows are on their way, or did not come. */
export function MoreRows({ pages }: { pages: Pages }) {
  const { colors } = useTheme();
  if (!pages.hasNextPage) return null;
  return (
    // Of one height: a list that changes its length asks for its next rows again, and so without end.
    <View className="min-h-14 justify-center">
      {pages.isFetching ? (
        <ActivityIndicator color={colors.link} />
      ) : (
        <TextLink label="ادامهٔ فهرست نیامد؛ تلاش مجدد" onPress={() => loadMore(pages)} />
      )}
    </View>
  );
}
