import { ActivityIndicator, View } from "react-native";
import { loadMore, type Pages } from "@/core/load-more";
import { TextLink } from "../text-link";
import { useTheme } from "../theme/use-theme";

/** The footer of a list with more pages: a spinner while loading, else a link that loads the next page or retries. */
export function MoreRows({ pages }: { pages: Pages }) {
  const { colors } = useTheme();
  if (!pages.hasNextPage) return null;
  return (
    // The height is constant, because each change would make the list request its next page again, endlessly.
    <View className="min-h-14 justify-center">
      {pages.isFetching ? (
        <ActivityIndicator color={colors.link} />
      ) : (
        // Mention a failure only after an error, as a slow phone may show this link before it requests the next page.
        <TextLink
          label={pages.isFetchNextPageError ? "ادامهٔ فهرست نیامد؛ تلاش مجدد" : "ادامهٔ فهرست"}
          onPress={() => loadMore(pages)}
        />
      )}
    </View>
  );
}
