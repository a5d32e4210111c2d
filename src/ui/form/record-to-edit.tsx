import type { UseQueryResult } from "@tanstack/react-query";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import { type ReactNode, useState } from "react";
import { View } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { MobileScreenHeaderCloseAction } from "../header/screen-header";
import { ListLoading, ListNotice, useListRefresh } from "../list/list-states";
import { useSafeBack } from "../use-safe-back";
import { FormPageHeader } from "./form-page-header";

type RecordToEditProps<Row> = {
  query: UseQueryResult<Row>;
  title: string;
  closeLabel: string;
  failedTitle: string;
  /** Renders the form once the record is loaded. */
  children: (record: Row) => ReactNode;
};

/**
 * Fills an edit form with a freshly fetched record and keeps that copy: a later refetch must not change what was typed.
 * If the record cannot be loaded, there is no form, since saving an empty one would overwrite the record.
 */
export function RecordToEdit<Row>({
  query,
  title,
  closeLabel,
  failedTitle,
  children,
}: RecordToEditProps<Row>) {
  const close = useSafeBack();
  // If the URL has no id, the query is disabled, and there is nothing to fetch.
  const refresh = useListRefresh(async () => query.isEnabled && query.refetch());
  const [record, setRecord] = useState<Row>();
  if (record === undefined && query.isSuccess && query.isFetchedAfterMount && !query.isPlaceholderData)
    setRecord(query.data);

  if (record !== undefined) return children(record);
  return (
    <View className="flex-1 bg-background">
      <FormPageHeader
        title={title}
        secondaryAction={
          <MobileScreenHeaderCloseAction accessibilityLabel={closeLabel} iconSize={18} onPress={close} />
        }
      />
      {query.isFetching && !refresh.isRefreshing ? (
        <ListLoading text="در حال بارگذاری..." />
      ) : (
        <ListNotice
          icon={CircleAlert}
          tone="danger"
          title={failedTitle}
          message={query.isEnabled ? getUserFacingErrorMessage(query.error) : "نشانی این صفحه معتبر نیست."}
          refreshLabel={query.isEnabled ? "تلاش مجدد" : undefined}
          refresh={refresh}
        />
      )}
    </View>
  );
}
