/*
 * Takes the user through three steps in one sheet: search, pick a result, preview the extracted
 * product. `ImportSteps` owns the state and both requests, while the step components only receive
 * values and callbacks. A successful search or extraction moves on to the next step; a failed one
 * shows its error and leaves the step as it was.
 */
import { useState } from "react";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { showFailure } from "@/ui/toast";
import {
  type CrawlerProduct,
  type CrawlerSearchResult,
  useProductCrawlerImport,
  useProductCrawlerSearch,
} from "./api";
import { PickStep, PreviewStep, SearchStep } from "./import-steps";

const MOST_RESULTS = 10;

type CrawlerImportSheetProps = {
  isOpen: boolean;
  onClose: () => void;
  onApply: (product: CrawlerProduct) => void;
};

/** Lets the user find the product on a marketplace, and previews the data before it is copied to the form. */
export function CrawlerImportSheet({ isOpen, onClose, onApply }: CrawlerImportSheetProps) {
  return (
    <AppSheet isOpen={isOpen} onClose={onClose} title="دریافت از فروشگاه" scrolls={false}>
      <ImportSteps
        onApply={(product) => {
          // The product is handed over first, so if `onApply` throws, the sheet stays open.
          onApply(product);
          onClose();
        }}
      />
    </AppSheet>
  );
}

/**
 * Joins both parts because two marketplaces may use the same id: `A:12` and `B:12` stay separate
 * rows.
 */
const resultKey = ({ provider, externalId }: CrawlerSearchResult) => `${provider}:${externalId}`;

/** Remounted each time the sheet opens, so it starts empty and ignores replies to requests from an earlier opening. */
function ImportSteps({ onApply }: Pick<CrawlerImportSheetProps, "onApply">) {
  const [step, setStep] = useState<"search" | "pick" | "preview">("search");
  const [text, setText] = useState("");
  const [results, setResults] = useState<CrawlerSearchResult[]>([]);
  const [selectedKey, setSelectedKey] = useState<string>();
  const [product, setProduct] = useState<CrawlerProduct>();
  const search = useProductCrawlerSearch();
  const extraction = useProductCrawlerImport();

  const find = () => {
    const query = text.trim();
    // The keyboard's search key gets here without passing the button's disabled state, so blank
    // text and repeated requests are stopped here.
    if (!query || search.isPending) return;
    search.mutate(
      { query, limit: MOST_RESULTS },
      {
        onSuccess: (found) => {
          // Sorts a copy, since `sort` changes its array in place. A missing score counts as 0:
          // scores 0.4, none and 0.9 come out as 0.9, 0.4, none.
          const sorted = [...found].sort((one, other) => (other.score ?? 0) - (one.score ?? 0));
          setResults(sorted);
          // Preselects the best match. With no results this is undefined, which disables the pick
          // step's main button.
          setSelectedKey(sorted[0] && resultKey(sorted[0]));
          setStep("pick");
        },
        onError: showFailure,
      },
    );
  };
  const extract = () => {
    const selected = results.find((result) => resultKey(result) === selectedKey);
    if (!selected || extraction.isPending) return;
    const { provider, externalId, sourceUrl } = selected;
    extraction.mutate(
      { provider, externalId, sourceUrl, enableAi: true },
      {
        onSuccess: (found) => {
          setProduct(found);
          setStep("preview");
        },
        onError: showFailure,
      },
    );
  };

  // Going back changes only `step`, so the results and the selection are still there without a new
  // search.
  if (step === "preview" && product) {
    return <PreviewStep product={product} onApply={() => onApply(product)} onBack={() => setStep("pick")} />;
  }
  if (step === "pick") {
    return (
      <PickStep
        results={results.map((result) => ({ ...result, key: resultKey(result) }))}
        selectedKey={selectedKey}
        onSelect={setSelectedKey}
        isLoading={extraction.isPending}
        onContinue={extract}
        onBack={() => setStep("search")}
      />
    );
  }
  return <SearchStep text={text} onChangeText={setText} isLoading={search.isPending} onSearch={find} />;
}
