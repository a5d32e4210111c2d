/*
 * Draws one supplier as a pressable list card with its name and whichever of the contact details
 * are filled in. Archived status appears as a note and inactive status as a badge, never both.
 */
import Archive from "lucide-react-native/icons/archive";
import BriefcaseBusiness from "lucide-react-native/icons/briefcase-business";
import Mail from "lucide-react-native/icons/mail";
import MapPin from "lucide-react-native/icons/map-pin";
import Phone from "lucide-react-native/icons/phone";
import { memo } from "react";
import { convertEnglishToPersian } from "@/domain/text/digits";
import { isolateLtr } from "@/domain/text/persian";
import type { Supplier } from "@/records/suppliers/supplier";
import { CardIconTile, CardNote, RecordCard } from "@/ui/list/record-card";
import { InactiveBadge } from "../inactive-badge";

type SupplierCardProps = { supplier: Supplier; onPress: (partyId: string) => void };

/**
 * `memo` skips rendering only while `supplier` and `onPress` keep their identity, so the parent
 * should pass a stable callback. The card supplies the `partyId` itself, which lets all rows share
 * one callback.
 */
export const SupplierCard = memo(function SupplierCard({ supplier, onPress }: SupplierCardProps) {
  // `isActive` is compared with false below, so a supplier without that value gets no badge.
  const { partyId, name, mobile, email, address, archivedAt, isActive } = supplier;
  return (
    <RecordCard
      tile={<CardIconTile icon={BriefcaseBusiness} />}
      title={name}
      badges={isActive === false && !archivedAt ? <InactiveBadge /> : null}
      accessibilityLabel={`ویرایش تامین‌کننده ${name}`}
      onPress={() => onPress(partyId)}
    >
      {archivedAt ? <CardNote icon={Archive} text="بایگانی‌شده" /> : null}
      {mobile ? <CardNote icon={Phone} text={isolateLtr(convertEnglishToPersian(mobile))} /> : null}
      {email ? <CardNote icon={Mail} text={isolateLtr(email)} /> : null}
      {address ? <CardNote icon={MapPin} text={address} /> : null}
    </RecordCard>
  );
});
