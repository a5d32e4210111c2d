/*
 * Builds ready-made presets for common label rolls. The roll's height decides padding, text layout
 * and barcode height; the result then passes through the general preset resolver, which fills in
 * the remaining fields and applies the limits. An unknown roll gives null, so callers must handle
 * that case.
 */
import { resolveProductLabelElements, resolveProductLabelPreset } from "./label-presets";
import {
  DEFAULT_PRODUCT_LABEL_ELEMENTS,
  DEFAULT_PRODUCT_LABEL_LAYOUT,
  type ProductLabelLayout,
  type ProductLabelPreset,
} from "./label-vocabulary";

type LabelStock = {
  id: string;
  widthMm: number;
  heightMm: number;
  /** How many labels the roll can have side by side, the usual number first. */
  acrossCounts: number[];
  hGapMm: number;
};

/** The label rolls that shops commonly use. */
export const LABEL_STOCKS: LabelStock[] = [
  { id: "30x18", widthMm: 30, heightMm: 18, acrossCounts: [3, 1], hGapMm: 2 },
  { id: "34x25", widthMm: 34, heightMm: 25, acrossCounts: [3, 2, 1], hGapMm: 2 },
  { id: "40x20", widthMm: 40, heightMm: 20, acrossCounts: [2, 1], hGapMm: 3 },
  { id: "50x30", widthMm: 50, heightMm: 30, acrossCounts: [2, 1], hGapMm: 3 },
  { id: "60x40", widthMm: 60, heightMm: 40, acrossCounts: [1], hGapMm: 0 },
  { id: "80x50", widthMm: 80, heightMm: 50, acrossCounts: [1], hGapMm: 0 },
  { id: "100x50", widthMm: 100, heightMm: 50, acrossCounts: [1], hGapMm: 0 },
];

/**
 * The limit itself counts as tall: the 25 mm roll gets standard text and 2 mm of padding, the 20
 * mm roll small text and 1 mm.
 */
const SMALL_TEXT_BELOW_MM = 25;

export function presetFromStock(choice: {
  stockId: string;
  acrossCount?: number;
  id?: string;
  name?: string;
  dpi?: ProductLabelPreset["dpi"];
}): ProductLabelPreset | null {
  const stock = LABEL_STOCKS.find(({ id }) => id === choice.stockId);
  if (!stock) return null;
  const acrossCount = choice.acrossCount ?? stock.acrossCounts[0] ?? 1;
  const paddingMm = defaultPaddingMm(stock);
  // Needed twice below: as preset fields, and to decide which elements fit, since small text
  // lowers the minimum heights.
  const layout = defaultLayout(stock);
  return resolveProductLabelPreset(
    {
      id: choice.id ?? stock.id,
      name: choice.name ?? stock.id,
      labelWidthMm: stock.widthMm,
      labelHeightMm: stock.heightMm,
      acrossCount,
      hGapMm: acrossCount > 1 ? stock.hGapMm : 0,
      dpi: choice.dpi ?? 203,
      paddingMm,
      barcodeHeightMm: defaultBarcodeHeightMm(stock.heightMm, paddingMm),
      ...layout,
      elements: resolveProductLabelElements(DEFAULT_PRODUCT_LABEL_ELEMENTS, stock.heightMm, layout),
    },
    stock.id,
  );
}

const defaultPaddingMm = ({ heightMm }: LabelStock) => (heightMm < SMALL_TEXT_BELOW_MM ? 1 : 2);

/**
 * About a third of the height inside the padding, in whole millimetres: 18 mm with 1 mm of padding
 * gives 16 × 0.32 = 5.12, so 5 mm.
 */
const defaultBarcodeHeightMm = (heightMm: number, paddingMm: number) =>
  Math.round((heightMm - 2 * paddingMm) * 0.32);

function defaultLayout({ heightMm }: LabelStock): ProductLabelLayout {
  // Returns the shared default object itself, so callers must copy and not modify it.
  if (heightMm >= SMALL_TEXT_BELOW_MM) return DEFAULT_PRODUCT_LABEL_LAYOUT;
  return {
    ...DEFAULT_PRODUCT_LABEL_LAYOUT,
    textSize: "small",
    productNameLines: "single",
    shopInfoPosition: "bottom",
  };
}
