/*
 * Lets the user choose which proposed changes to apply to one product, or reject them all. The
 * page reads the id from the route, loads the proposal and shows a spinner, an error, a notice or
 * the list of changes. Only with changes to choose from does it mount `EnrichmentReview`, where
 * one `useEnrichmentAnswer` holds the selection and the requests for both the rows and the footer.
 */
import { Stack, useLocalSearchParams } from "expo-router";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import CircleCheck from "lucide-react-native/icons/circle-check";
import Sparkles from "lucide-react-native/icons/sparkles";
import type { ReactNode } from "react";
import { ActivityIndicator, ScrollView, View } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { faNumber } from "@/domain/text/fa-number";
import { AppButton } from "@/ui/app-button";
import { BottomBar } from "@/ui/bottom-bar";
import { EmptyState } from "@/ui/list/empty-state";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { ChangeGroup, ChangeRow, SelectAllRow } from "../change-list";
import { hostOf } from "../safe-source-url";
import { ProductMagicWebSourcesBlock } from "../source-blocks";
import { type ProductEnrichment, type ProductEnrichmentChange, useProductEnrichment } from "./api";
import { EnrichedProductCard } from "./enriched-product-card";
import { EnrichmentHeader } from "./enrichment-header";
import { useEnrichmentAnswer } from "./use-enrichment-answer";

/**
 * Used for a status that has no entry in the table below.
 */
const NOTHING_LEFT = "تغییری برای اعمال نمانده است.";
const NOT_READY = "پیشنهاد هنوز در حال آماده شدن است.";

/** Why an enrichment has no changes to choose from. */
const ENRICHMENT_STATUS_NOTICES: Record<string, string> = {
  READY: "همه پیشنهادها قبلاً روی کالا اعمال شده‌اند.",
  QUEUED: NOT_READY,
  RUNNING: NOT_READY,
  APPLIED: "این پیشنهاد قبلاً روی کالا اعمال شده است.",
  DISMISSED: "این پیشنهاد کنار گذاشته شده است.",
  EMPTY: "برای این کالا تغییر تازه‌ای پیدا نشد.",
  FAILED: "تکمیل خودکار این کالا انجام نشد.",
};

export function ProductEnrichmentReviewPage() {
  const id = readId(useLocalSearchParams<{ enrichmentId: string }>().enrichmentId);
  const { colors } = useTheme();
  // The error replaces the page only when there is no `data`. TanStack Query keeps earlier data
  // when a later fetch fails, so a review in progress stays on screen.
  const { data, error, isLoading, refetch } = useProductEnrichment(id);
  return (
    <View className="flex-1 bg-background">
      <Stack.Screen options={{ title: "بررسی تکمیل خودکار" }} />
      <EnrichmentHeader subtitle={data?.productName} />
      {isLoading ? (
        <ActivityIndicator size="large" color={colors.accent} style={FILLS} />
      ) : id === null || !data ? (
        <View className="flex-1 justify-center">
          <EmptyState
            icon={CircleAlert}
            tone="danger"
            title={error ? getUserFacingErrorMessage(error) : "پیشنهاد تکمیل این کالا پیدا نشد"}
            actionLabel={id === null ? undefined : "تلاش دوباره"}
            onAction={refetch}
          />
        </View>
      ) : data.rows?.length ? (
        <EnrichmentReview id={id} enrichment={data} changes={data.rows} />
      ) : (
        <Page enrichment={data}>
          <EmptyState
            icon={data.status === "APPLIED" ? CircleCheck : Sparkles}
            tone={data.status === "APPLIED" ? "success" : "plain"}
            title={ENRICHMENT_STATUS_NOTICES[data.status] ?? NOTHING_LEFT}
          />
        </Page>
      )}
    </View>
  );
}

/** Returns the id in the route, or null if it is not a positive integer. */
function readId(text: string): number | null {
  // "12" gives 12, while "abc" or a missing value becomes NaN, and "1.5", "0" and "-3" fail the
  // test below.
  const id = Number(text);
  return Number.isInteger(id) && id > 0 ? id : null;
}

/**
 * Shared by the list of changes and the notice. The footer stays outside it, so it does not scroll
 * away.
 */
const Page = ({ enrichment, children }: { enrichment: ProductEnrichment; children: ReactNode }) => (
  <ScrollView contentContainerStyle={PAGE}>
    <EnrichedProductCard {...enrichment} />
    {children}
  </ScrollView>
);

/**
 * The page passes these only after its checks: `id` is not null and `changes` has at least one
 * entry. `changes` comes separately because `rows` is optional in the enrichment.
 */
type EnrichmentReviewProps = {
  id: number;
  enrichment: ProductEnrichment;
  changes: ProductEnrichmentChange[];
};

/**
 * A component of its own, so that the answer hook starts with the loaded changes and not before.
 */
function EnrichmentReview({ id, enrichment, changes }: EnrichmentReviewProps) {
  const answer = useEnrichmentAnswer(id, changes);
  // Rows are marked with `includes`, which compares by identity, so `selected` must hold the same
  // objects as `changes`, not copies.
  const { selected, isBusy } = answer;
  // A Set keeps the order of first appearance. Changes in groups A, B, A give the headings A and
  // B, with both A changes under the first, and each group name is a unique key.
  const groups = [...new Set(changes.map(({ group }) => group))];
  // A missing or blank title is replaced by the host of the address, so that each source gets a
  // label.
  const sources = enrichment.webSources.map(({ url, title }) => ({
    url,
    title: title?.trim() || hostOf(url),
  }));
  return (
    <>
      <Page enrichment={enrichment}>
        <Text className="text-[13px] text-muted-foreground">
          موارد انتخاب‌شده جایگزین اطلاعات فعلی کالا می‌شوند. قیمت و موجودی دست نمی‌خورد.
        </Text>
        {changes.length > 1 ? (
          <SelectAllRow
            selected={selected.length}
            total={changes.length}
            disabled={isBusy}
            onPress={answer.toggleAll}
          />
        ) : null}
        {groups.map((group) => (
          <ChangeGroup key={group} title={group}>
            {changes
              .filter((change) => change.group === group)
              .map((change) => (
                <ChangeRow
                  key={change.id}
                  {...change}
                  isSelected={selected.includes(change)}
                  disabled={isBusy}
                  onPress={() => answer.toggle(change)}
                />
              ))}
          </ChangeGroup>
        ))}
        <ProductMagicWebSourcesBlock sources={sources} />
      </Page>
      <Footer {...answer} />
    </>
  );
}

/**
 * Either request disables both buttons, but only the one that was pressed shows its spinner.
 * Rejecting needs no selection, while applying needs at least one change.
 */
function Footer(answer: ReturnType<typeof useEnrichmentAnswer>) {
  const { selected, isBusy, isApplying, isDismissing, apply, dismiss } = answer;
  const count = faNumber(selected.length);
  return (
    <BottomBar className="flex-row-reverse gap-3">
      <AppButton
        size="lg"
        variant="muted"
        className="flex-1"
        label="رد پیشنهاد"
        accessibilityLabel="رد پیشنهاد و نگه داشتن کالا بدون تغییر"
        loading={isDismissing}
        disabled={isBusy}
        onPress={dismiss}
      />
      <AppButton
        size="lg"
        className="flex-[2]"
        label={`تأیید ${count} مورد`}
        accessibilityLabel={`تأیید ${count} تغییر انتخاب‌شده`}
        loading={isApplying}
        disabled={isBusy || selected.length === 0}
        onPress={apply}
      />
    </BottomBar>
  );
}

/**
 * Declared below the components that use them, which works because they are read only at render,
 * after the module has loaded. Outside the components they also stay the same objects between
 * renders.
 */
const FILLS = { flex: 1 };
const PAGE = { padding: 16, gap: 16 };
