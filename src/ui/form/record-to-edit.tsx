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
  /** The form, once there is something to fill it with. */
  children: (record: Row) => ReactNode;
};

/**
 * An edit form begins from the server's latest copy of its record and keeps that one: a later refresh must not
 * touch what was typed. Without a record there is no form, for saving an empty one would overwrite the record.
 */
export function RecordToEdit<Row>({
  query,
  title,
  closeLabel,
  failedTitle,
  children,
}: RecordToEditProps<Row>) {
  const close = useSafeBack();
  // Without an id in the address there is nothing to ask for.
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
