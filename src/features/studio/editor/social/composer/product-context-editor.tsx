/*
 * Edits the product name and details that go with each photo. The parent owns the list of
 * contexts, and entries are tied to photos through `inputAssetIds`. Changes come from three
 * places: typing, a product picked in the catalog sheet, and the product that the editor was
 * opened for. Typing and picking replace the photo's entry through `onChange`, while the opening
 * product is reported through `onSourceFound`.
 */
import Package from "lucide-react-native/icons/package";
import { useEffect, useRef, useState } from "react";
import { TextInput, View } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import type { StudioProductContext } from "@/domain/studio/run";
import { convertEnglishToPersian } from "@/domain/text/digits";
import { AlertLine } from "@/ui/alert-line";
import { useSheetInputStyle } from "@/ui/sheet/sheet";
import { TextLink } from "@/ui/text-link";
import { useTheme } from "@/ui/theme/use-theme";
import { fetchStudioCatalogProduct } from "../../../catalog-products";
import { replaceImageProductContext } from "../../../drafts/social-content";
import { CatalogSheet } from "./catalog-sheet";
import { productToStudioContext } from "./product-to-studio-context";
import { useSourceProduct } from "./use-source-product";

type StudioProductContextEditorProps = {
  /** Ids of the photos to describe. */
  imageIds: readonly string[];
  /**
   * May lack entries for some photos. Such a photo gets empty fields, and its entry is created
   * with the first edit or pick.
   */
  products: StudioProductContext[];
  onChange: (products: StudioProductContext[]) => void;
  /**
   * Called when the product that the editor was opened for has loaded. `context` describes the initial photo with the
   * product's name and details. Not called if `products` already had entries.
   */
  onSourceFound: (context: StudioProductContext) => void;
  sourceProductId?: string;
  initialAssetId?: string;
};

/** Fields for the product in each photo. The server writes the text of the post from them. */
export function StudioProductContextEditor({
  imageIds,
  products,
  onChange,
  onSourceFound,
  sourceProductId,
  initialAssetId,
}: StudioProductContextEditorProps) {
  // Shared by the loading of the initial product and the catalog sheet, so a new message replaces
  // the previous one.
  const [message, setMessage] = useState("");
  // The initial photo counts once its id is among `imageIds`. Until then the id is null, so the
  // hook has no photo to attach the product to.
  const photoId = initialAssetId && imageIds.includes(initialAssetId) ? initialAssetId : null;
  useSourceProduct({ sourceProductId, photoId, products, onFound: onSourceFound, onFailure: setMessage });
  // The hook hands back the image id along with the context, because the sheet is shared by the
  // fields of all photos.
  const sheet = useProductChoice((context, imageId) => {
    onChange(replaceImageProductContext(products, imageId, context));
  }, setMessage);

  return (
    <View className="gap-5">
      {imageIds.map((imageId, index) => (
        <PhotoFields
          key={imageId}
          number={index + 1}
          context={
            products.find(({ inputAssetIds }) => inputAssetIds.includes(imageId)) ?? {
              name: "",
              details: "",
              inputAssetIds: [imageId],
            }
          }
          onChange={(context) => onChange(replaceImageProductContext(products, imageId, context))}
          onChoose={() => sheet.open(imageId)}
        />
      ))}
      {message ? <AlertLine text={message} /> : null}
      <CatalogSheet
        visible={sheet.isOpen}
        onClose={sheet.close}
        title="انتخاب محصول"
        searchLabel="جستجوی محصول"
        emptyTexts={{
          search: "محصولی با این نام پیدا نشد. مشخصات را دستی وارد کنید.",
          catalog: "محصولی ثبت نشده است. مشخصات را دستی وارد کنید.",
        }}
        isBusy={sheet.isBusy}
        message={message}
        onPick={sheet.pick}
      />
    </View>
  );
}

/** State of the sheet that picks a photo's product. A product that loads after the sheet has closed is ignored. */
function useProductChoice(
  onPicked: (context: StudioProductContext, imageId: string) => void,
  setMessage: (text: string) => void,
) {
  // Doubles as the open flag: null means that the sheet is closed, and an id names the photo that
  // is being described.
  const [imageId, setImageId] = useState<string | null>(null);
  const [isBusy, setIsBusy] = useState(false);
  // `pick` waits for the network, and its closure keeps the values of the render in which it
  // started. The ref gives it the photo and callback of the latest render. An old `onPicked` would
  // hold an old `products` list and undo edits made in the meantime.
  const latest = useRef({ imageId, onPicked });
  // Has no dependency list on purpose of its job: it must run after each render to keep the ref up
  // to date.
  useEffect(() => {
    latest.current = { imageId, onPicked };
  });
  return {
    isOpen: imageId !== null,
    isBusy,
    open(id: string) {
      // Clears an earlier failure, which would otherwise show up in the sheet for a different
      // photo.
      setMessage("");
      setImageId(id);
    },
    close: () => setImageId(null),
    async pick(productId: number) {
      // Ignores a second press while a product is loading, and a press that arrives once the sheet
      // is closed.
      if (isBusy || imageId === null) return;
      setIsBusy(true);
      try {
        const product = await fetchStudioCatalogProduct(productId);
        // If the sheet was opened for photo A, then closed and reopened for B, the result for A is
        // dropped here. `finally` still runs after this return, so the rows become usable again.
        if (latest.current.imageId !== imageId) return;
        latest.current.onPicked(productToStudioContext(product, imageId), imageId);
        setImageId(null);
      } catch (error) {
        setMessage(getUserFacingErrorMessage(error, "دریافت مشخصات محصول ناموفق بود"));
      } finally {
        setIsBusy(false);
      }
    },
  };
}

type PhotoFieldsProps = {
  number: number;
  context: StudioProductContext;
  onChange: (context: StudioProductContext) => void;
  onChoose: () => void;
};

/**
 * Both fields spread the existing context before they set their own value, so typing keeps the
 * `productId` of a picked product and the link to the photo. `number` starts at 1 and tells the
 * photos apart in the labels.
 */
function PhotoFields({ number, context, onChange, onChoose }: PhotoFieldsProps) {
  const { colors } = useTheme();
  const style = useSheetInputStyle();
  return (
    <View className="gap-2">
      <TextLink
        icon={Package}
        label={`تصویر ${convertEnglishToPersian(String(number))} · انتخاب محصول از فهرست`}
        onPress={onChoose}
        className="self-end px-0"
      />
      <TextInput
        accessibilityLabel={`نام محصول تصویر ${number} (اختیاری)`}
        placeholder="نام محصول (اختیاری)"
        placeholderTextColor={colors.mutedForeground}
        maxLength={200}
        value={context.name}
        onChangeText={(name) => onChange({ ...context, name })}
        style={[style, { backgroundColor: colors.surface }]}
      />
      <TextInput
        accessibilityLabel={`مشخصات محصول تصویر ${number} (اختیاری)`}
        placeholder="مشخصات محصول و تنوع داخل تصویر (اختیاری)"
        placeholderTextColor={colors.mutedForeground}
        multiline
        maxLength={8000}
        value={context.details}
        onChangeText={(details) => onChange({ ...context, details })}
        style={[style, { backgroundColor: colors.surface, minHeight: 100, textAlignVertical: "top" }]}
      />
    </View>
  );
}
