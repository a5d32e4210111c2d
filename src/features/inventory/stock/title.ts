import { faNumber } from "@/domain/text/fa-number";
import type { StockDocumentSummary } from "./records";

/** A count that was not issued yet has no number. */
export const titleOfStockDocument = ({
  typeLabel,
  number,
}: Pick<StockDocumentSummary, "typeLabel" | "number">) =>
  number === null ? typeLabel : `${typeLabel} ${faNumber(number)}`;
