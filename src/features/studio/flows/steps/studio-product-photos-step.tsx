/*
 * Shows one product photo large, with a strip of all the photos below it, or an invitation to add
 * the first one. The list of photos belongs to the parent, and this component remembers only which
 * photo was tapped. Adding, removing and retrying go back to the parent through callbacks, and the
 * new list arrives as props.
 */
import CircleCheck from "lucide-react-native/icons/circle-check";
import { useState } from "react";
import { View } from "react-native";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import type { StudioInputImage } from "../../uploads/upload-queue";
import { photoKey } from "../engine/use-photo-picker";
import { PhotoInvitation, PhotoPreview } from "./photo-preview";
import { PhotoStrip } from "./photo-strip";

type StudioProductPhotosStepProps = {
  images: readonly StudioInputImage[];
  maxImages: number;
  onAdd: () => void;
  onRemove: (photo: StudioInputImage) => void;
  onRetry: (localId: string) => void;
  /** Advice on how to take the photos. */
  tips: readonly string[];
  disabled?: boolean;
};

/** Lets the user choose the product photos that a picture is made from. */
export function StudioProductPhotosStep({
  images,
  maxImages,
  onAdd,
  onRemove,
  onRetry,
  tips,
  disabled = false,
}: StudioProductPhotosStepProps) {
  // Holds a key and not the photo itself, so the preview follows the photo's current entry in
  // `images`.
  const [chosenKey, setChosenKey] = useState<string | null>(null);
  // Falls back to the first photo when nothing was tapped or the tapped photo is gone: with a, b
  // and c, removing the shown b shows a. An empty list gives undefined, which leads to the
  // invitation.
  const shown = images.find((photo) => photoKey(photo) === chosenKey) ?? images[0];
  return (
    <View className="items-center gap-5 px-5">
      {shown ? (
        <>
          <PhotoPreview
            photo={shown}
            disabled={disabled}
            onRemove={() => onRemove(shown)}
            onRetry={onRetry}
          />
          <PhotoStrip
            photos={images}
            shownKey={photoKey(shown)}
            maxImages={maxImages}
            canAdd={images.length < maxImages && !disabled}
            onShow={setChosenKey}
            onAdd={onAdd}
            onRetry={onRetry}
          />
        </>
      ) : (
        <PhotoInvitation disabled={disabled} onPress={onAdd} />
      )}
      <View className="w-full gap-2">
        {tips.map((tip) => (
          <View key={tip} className="flex-row-reverse items-start gap-2">
            <Icon as={CircleCheck} size={ICON_SIZE.sm} color="mutedForeground" />
            <Text className="flex-1 text-[12px] text-muted-foreground leading-[19px]">{tip}</Text>
          </View>
        ))}
      </View>
    </View>
  );
}
