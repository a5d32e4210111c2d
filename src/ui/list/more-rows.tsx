import { ActivityIndicator, View } from "react-native";
import { loadMore, type Pages } from "@/core/load-more";
import { TextLink } from "../text-link";
import { useTheme } from "../theme/use-theme";

/** The foot of a list that has more rows: on their way, not asked for yet, or lost. */
export function MoreRows({ pages }: { pages: Pages }) {
  const { colors } = useTheme();
  if (!pages.hasNextPage) return null;
  return (
    // Of one height: a list that changes its length asks for its next rows again, and so without end.
    <View className="min-h-14 justify-center">
      {pages.isFetching ? (
        <ActivityIndicator color={colors.link} />
      ) : (
        // A slow phone shows this foot before it asks for the next rows: nothing has failed then.
        <TextLink
          label={pages.isFetchNextPageError ? "ادامهٔ فهرست نیامد؛ تلاش مجدد" : "ادامهٔ فهرست"}
          onPress={() => loadMore(pages)}
        />
      )}
    </View>
  );
}
