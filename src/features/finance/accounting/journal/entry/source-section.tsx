/*
 * Shows the document behind an entry as a single row, which can be tapped only if the app has a
 * screen for it. `journalSourceLink` yields a kind and an id; the table of screens turns the kind
 * into an icon and a path builder, and the id completes the path. Title and link are decided
 * separately, so a document without a screen is still named.
 */
import { useRouter } from "expo-router";
import ArrowLeftRight from "lucide-react-native/icons/arrow-left-right";
import FileText from "lucide-react-native/icons/file-text";
import Receipt from "lucide-react-native/icons/receipt";
import Wallet from "lucide-react-native/icons/wallet";
import type { JournalEntry } from "@/domain/accounting/ledger-records";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import type { IconComponent } from "@/ui/icon";
import { FINANCE_ROUTES } from "../../../core/routes";
import { FinanceListRow } from "../../../kit/list-row";
import { FinanceCardGroup, FinanceSection } from "../../../kit/section";
import { type JournalSourceLink, journalSourceLabel, journalSourceLink } from "../journal-labels";

type Screen = { icon: IconComponent; path: (id: string) => string };

/**
 * Being a `Record` over the link kinds, this fails to type-check if a kind is added to
 * `JournalSourceLink` without a screen here.
 */
const SCREENS: Record<JournalSourceLink["kind"], Screen> = {
  voucher: { icon: Wallet, path: FINANCE_ROUTES.voucher },
  expense: { icon: Receipt, path: FINANCE_ROUTES.expense },
  transfer: { icon: ArrowLeftRight, path: FINANCE_ROUTES.transfer },
  purchase: { icon: Receipt, path: FINANCE_ROUTES.purchase },
  cheque: { icon: FileText, path: FINANCE_ROUTES.cheque },
};

/** The document that produced the entry, with a link if `journalSourceLink` finds one. */
export function SourceSection({ entry }: { entry: JournalEntry }) {
  const router = useRouter();
  // Must stay below `useRouter`, because React needs the same hooks to run on every render.
  if (!entry.source?.ref) return null;
  const link = journalSourceLink(entry);
  // Null if there is no link. The row then has no press handler, takes the general document icon
  // and says that the details are in the web panel.
  const screen = link && SCREENS[link.kind];
  return (
    <FinanceSection title="سند مبدأ">
      <FinanceCardGroup>
        <FinanceListRow
          leadingIcon={screen?.icon ?? FileText}
          title={toPersianNumber(titleOf(entry, link))}
          subtitle={screen ? "برای دیدن جزئیات بزنید" : "جزئیات این سند در بخش مربوط به آن در پنل وب است"}
          wraps
          onPress={screen ? () => router.push(screen.path(link.id)) : undefined}
          separator={false}
        />
      </FinanceCardGroup>
    </FinanceSection>
  );
}

function titleOf(entry: JournalEntry, link: JournalSourceLink | null): string {
  const ref = entry.source?.ref;
  if (link?.kind === "cheque") return "چک مربوط به این سند";
  // A reference of kind "other" counts as naming a document only if it has a number; the test
  // against null lets 0 count. Otherwise, or if the label is empty, the title falls back to the
  // general source label. Kind "other" without a number therefore shows the source label even if
  // `ref.label` is filled.
  const namesDocument = ref && (ref.kind !== "other" || ref.number != null);
  return (namesDocument && ref.label) || journalSourceLabel(entry);
}
