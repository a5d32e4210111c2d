/*
 * Shows the found documents as a paged list with a summary card on top, and opens a document when
 * its row is tapped. `useFoundDocuments` supplies the paging state, the rows and the total, and
 * the summary is worked out from those same rows and that total. An empty list offers to clear the
 * filters if `isFiltered` is set, and otherwise to record a first document of the type.
 */
import { type Href, useRouter } from "expo-router";
import FileText from "lucide-react-native/icons/file-text";
import { useCallback } from "react";
import { useRouteAccess } from "@/core/access/permission-checks";
import { useRefresh } from "@/ui/list/use-refresh";
import { routePathOf } from "../../core/routes";
import { FinanceLoading } from "../../kit/finance-loading";
import { FinancePagedList } from "../../kit/paged-list";
import { FinanceCardGroup } from "../../kit/section";
import { FinanceEmpty } from "../../kit/state-panels";
import { ListSummary } from "../../treasury/list-summary";
import type { DocumentListQuery } from "../document-list-query";
import type { DocumentRow } from "../document-row";
import { documentSummary, documentSummaryCaption, documentSummaryLabel } from "../document-summary";
import type { DocumentType } from "../document-types";
import { documentHref, recordHref } from "./document-links";
import { DocumentListRow } from "./document-list-row";
import { DOCUMENT_EMPTY_STATES, DOCUMENT_TYPE_ICONS } from "./document-looks";
import { useFoundDocuments } from "./use-found-documents";

type DocumentListProps = {
  query: DocumentListQuery;
  /** The search text. */
  q: string;
  /**
   * Must also be true for a search text alone. Otherwise a search without matches would claim that
   * nothing has been recorded yet.
   */
  isFiltered: boolean;
  onClearFilters: () => void;
};

export function DocumentList({ query, q, isFiltered, onClearFilters }: DocumentListProps) {
  const router = useRouter();
  const { list, rows, total } = useFoundDocuments(query, q);
  const refresh = useRefresh(list);
  // Kept stable because `DocumentListRow` is memoised. A new function on each render would redraw
  // the rows each time.
  const open = useCallback((row: DocumentRow) => router.push(documentHref(row)), [router]);
  // While the app searches the rows itself, `total` is undefined and the summary has only the
  // matching rows to go by.
  const summary = documentSummary(rows, total);
  return (
    <FinancePagedList
      query={list}
      rows={rows}
      keyOf={({ key }) => key}
      renderRow={(row, separator) => <DocumentListRow row={row} onPress={open} separator={separator} />}
      refresh={refresh}
      header={
        rows.length > 0 ? (
          <FinanceCardGroup style={{ marginVertical: 12 }}>
            <ListSummary
              label={documentSummaryLabel(query.type, summary)}
              caption={documentSummaryCaption(summary)}
              amount={summary.amount}
            />
          </FinanceCardGroup>
        ) : null
      }
      loading={<FinanceLoading rows={7} />}
      empty={
        isFiltered ? (
          <FinanceEmpty
            icon={FileText}
            title="سندی با این فیلترها پیدا نشد"
            description="فیلترها یا جستجو را تغییر دهید."
            actionLabel="پاک کردن فیلترها"
            onAction={onClearFilters}
          />
        ) : (
          <NoDocuments type={query.type} />
        )
      }
    />
  );
}

function NoDocuments({ type }: { type: DocumentType }) {
  const router = useRouter();
  const { canOpen } = useRouteAccess();
  const { title, description, action } = DOCUMENT_EMPTY_STATES[type];
  // The access check and the button use the same route, so the button cannot lead to a form that
  // the check did not cover. If the user may not open it, `onAction` is undefined and the texts
  // still show.
  const form = recordHref(type);
  return (
    <FinanceEmpty
      icon={DOCUMENT_TYPE_ICONS[type]}
      title={title}
      description={description}
      actionLabel={action}
      onAction={canOpen(routePathOf(form)) ? () => router.push(form as Href) : undefined}
    />
  );
}
