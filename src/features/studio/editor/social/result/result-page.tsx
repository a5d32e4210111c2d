/*
 * Combines the frame of one candidate with the area below it. Labels on the frame tell the version
 * and, if that version has several candidates, which option this is. Below it, a finished picture
 * gets either the controls for a next version or the prompt it was made from.
 */
import { View } from "react-native";
import { convertEnglishToPersian } from "@/domain/text/digits";
import { Text } from "@/ui/text";
import type { SocialSessionView } from "../session/use-social-session";
import { isFinishedCandidate, type SocialCandidateEntry, socialVersionLabel } from "../version-helpers";
import { CandidateFrame } from "./candidate-frame";
import { FollowUp } from "./follow-up";
import type { OutputFile } from "./use-output-file";

type ResultPageProps = {
  session: SocialSessionView;
  entry: SocialCandidateEntry;
  isSelected: boolean;
  file: OutputFile;
  onSavePrompt: () => void;
};

/** Shows one picture of a post or story. Changes can be requested only for finished pictures of the latest version. */
export function ResultPage({ session, entry, isSelected, file, onSavePrompt }: ResultPageProps) {
  const { candidate, versionIndex } = entry;
  // Without a run the list is empty; then no version is found, nothing counts as the latest, and
  // the option badge is hidden.
  const generations = session.run?.generations ?? [];
  const version = generations.find((one) => one.versionIndex === versionIndex);
  // Relies on the newest generation being last in the list. With versions 1, 2 and 3, an entry of
  // version 2 gives false and so shows its prompt.
  const isLatest = generations.at(-1)?.versionIndex === versionIndex;
  const hasChoice = (version?.candidates.length ?? 0) > 1;
  // An unfinished picture gets nothing below the frame. A finished one of the latest version shows
  // its prompt too if the session may not create. A version with an empty prompt is labelled as
  // the initial one.
  return (
    <View className="flex-1 gap-3 px-4 pt-3">
      <View className="flex-1 overflow-hidden rounded-2xl border border-border bg-surface">
        <CandidateFrame session={session} candidate={candidate} file={file} />
        <Badge text={socialVersionLabel(versionIndex)} className="right-3" />
        {hasChoice ? (
          <Badge text={`گزینه ${convertEnglishToPersian(String(candidate.modelSlot))}`} className="left-3" />
        ) : null}
      </View>
      {!isFinishedCandidate(candidate) ? null : isLatest && session.mayCreate ? (
        <FollowUp
          session={session}
          candidateId={candidate.id}
          isSelected={isSelected}
          onSavePrompt={onSavePrompt}
        />
      ) : (
        <Text numberOfLines={3} className="text-[13px] text-muted-foreground">
          {version?.prompt || "نسخه اولیه"}
        </Text>
      )}
    </View>
  );
}

/**
 * Ignores touches so that it does not block the picture below. `className` has to supply the
 * horizontal side, since only the top is fixed here.
 */
const Badge = ({ text, className }: { text: string; className: string }) => (
  <View
    pointerEvents="none"
    className={`absolute top-3 rounded-full border border-border bg-surface px-3 py-0.5 ${className}`}
  >
    <Text className="font-medium text-[12px]">{text}</Text>
  </View>
);
