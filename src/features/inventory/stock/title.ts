import { faNumber } from "@/domain/text/fa-number";
import type { StockDocumentSummary } from "./records";

/** A count has no number until it is issued. */
export const titleOfStockDocument = ({
  typeLabel,
  number,
}: Pick<StockDocumentSummary, "typeLabel" | "number">) =>
  number === null ? typeLabel : `${typeLabel} ${faNumber(number)}`;
