/*
 * Loads a batch by the id in the route and shows its progress above a grid of two columns. An
 * unusable id gives an empty state, a batch that hasn't arrived gives the waiting view with a
 * retry, and a loaded batch gives the grid. The button for saving appears once at least one
 * picture is done, even if others are still being made.
 */
import { useLocalSearchParams, useRouter } from "expo-router";
import Download from "lucide-react-native/icons/download";
import Images from "lucide-react-native/icons/images";
import { FlatList, useWindowDimensions, View } from "react-native";
import { EmptyState } from "@/ui/list/empty-state";
import { useSafeBack } from "@/ui/use-safe-back";
import { AwaitedRecord } from "../awaited-record";
import { StudioFlowFooter } from "../frame/studio-flow-footer";
import { StudioHeader } from "../frame/studio-header";
import { positiveId } from "../positive-id";
import { latestRunOf } from "../runs/replaced-runs";
import { type StudioBatch, useStudioBatch } from "./api";
import { BatchCell } from "./batch-cell";
import { BatchProgress } from "./batch-progress";
import { useSaveAll } from "./use-save-all";

const GAP = 10;

/** Shows the progress and the pictures of a batch. */
export function StudioBatchScreen() {
  const goBack = useSafeBack("/studio");
  // The route parameter is text and may be malformed. The hooks below still run when the id is
  // null, because React needs the same hooks in the same order on each render.
  const id = positiveId(useLocalSearchParams<{ batchId: string }>().batchId);
  const { data: batch, isError, refetch } = useStudioBatch(id);
  const { isSaving, saveAll } = useSaveAll(batch);
  return (
    <View className="flex-1 bg-background">
      <StudioHeader title="ساخت گروهی" onBack={goBack} />
      {id === null ? (
        <EmptyState
          icon={Images}
          title="این ساخت گروهی پیدا نشد."
          message="نشانی این صفحه درست نیست."
          actionLabel="بازگشت"
          onAction={goBack}
        />
      ) : batch ? (
        <BatchGrid batch={batch} />
      ) : (
        <AwaitedRecord
          isError={isError}
          loadingLabel="دریافت ساخت گروهی"
          errorText="دریافت ساخت گروهی ناموفق بود؛ تلاش دوباره"
          onRetry={() => void refetch()}
        />
      )}
      {batch && batch.done > 0 ? (
        <StudioFlowFooter
          action={{
            label: "ذخیره همه در گالری",
            icon: Download,
            loading: isSaving,
            onPress: () => void saveAll(),
          }}
        />
      ) : null}
    </View>
  );
}

function BatchGrid({ batch }: { batch: StudioBatch }) {
  const router = useRouter();
  // The 32 is the grid's padding of 16 on both sides, so it must change together with `GRID`. A
  // width of 393 gives (393 - 32 - 10) / 2 = 175.5, floored to 175, which keeps two cells and the
  // gap within the row.
  const size = Math.floor((useWindowDimensions().width - 32 - GAP) / 2);
  return (
    <FlatList
      className="flex-1"
      data={batch.items}
      numColumns={2}
      keyExtractor={({ runId }) => String(runId)}
      ListHeaderComponent={<BatchProgress batch={batch} />}
      renderItem={({ item }) => (
        <BatchCell
          item={item}
          size={size}
          onOpen={async () => {
            // The batch item may name a run that has since been replaced, so the newest one is
            // looked up at the tap, before the navigation.
            const runId = String(await latestRunOf(item.runId));
            router.push({ pathname: "/studio/run/[runId]", params: { runId } });
          }}
        />
      )}
      columnWrapperStyle={ROW}
      contentContainerStyle={GRID}
    />
  );
}

/**
 * `as const` keeps "row-reverse" a literal type; as a plain string it would not fit the style's
 * type.
 */
const ROW = { flexDirection: "row-reverse", gap: GAP } as const;
const GRID = { padding: 16, gap: 14 };
