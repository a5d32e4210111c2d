/*
 * Shows each skill as a card with a badge for its state, inside a sheet that the parent opens and
 * closes. `SkillList` runs the query and picks between loading, error, empty and the cards. The
 * three flags of a skill are reduced to one label, which also decides the colour of the badge.
 */
import { View } from "react-native";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { SettingsCard } from "../kit/card";
import { type Skill, useSkills } from "./skills-api";

type SkillsBottomSheetProps = {
  isOpen: boolean;
  onOpenChange: (open: boolean) => void;
  includeInactive?: boolean;
};

/** A read-only list of the assistant's skills, and whether each is switched on. */
export default function SkillsBottomSheet({
  isOpen,
  onOpenChange,
  includeInactive = true,
}: SkillsBottomSheetProps) {
  return (
    <AppSheet isOpen={isOpen} onClose={() => onOpenChange(false)} title="مهارت‌ها">
      <Text className="text-[13px] text-muted-foreground">
        وضعیت مهارت‌ها را مشاهده کنید. مدیریت مهارت‌ها توسط سوپر ادمین انجام می‌شود.
      </Text>
      <SkillList includeInactive={includeInactive} />
    </AppSheet>
  );
}

function SkillList({ includeInactive }: { includeInactive: boolean }) {
  const { data: skills = [], isLoading, error } = useSkills({ includeInactive });
  if (isLoading) return <Line className="text-muted-foreground">در حال بارگذاری...</Line>;
  // An error is shown only when there is nothing else to show. If a refetch fails, the skills
  // loaded earlier stay visible.
  if (error && skills.length === 0) return <Line className="text-danger-text">خطا در دریافت مهارت‌ها</Line>;
  // Also reached while the query is disabled, since `isLoading` is then false and there is no
  // data.
  if (skills.length === 0) return <Line>مهارتی برای نمایش وجود ندارد.</Line>;
  return skills.map((skill) => <SkillCard key={skill.code} skill={skill} />);
}

function Line({ className = "", children }: { className?: string; children: string }) {
  return <Text className={`py-8 text-center ${className}`}>{children}</Text>;
}

/**
 * The order matters: the widest block wins. A skill with `isActive` false and `isEnabled` true is
 * labelled as off in the system, not as enabled.
 */
function stateLabel({ isActive, isGranted, isEnabled }: Skill): string {
  if (!isActive) return "غیرفعال در سیستم";
  if (!isGranted) return "بدون دسترسی";
  return isEnabled ? "فعال" : "غیرفعال";
}

function SkillCard({ skill }: { skill: Skill }) {
  const { colors } = useTheme();
  const label = stateLabel(skill);
  // Compares with the exact text from `stateLabel`, so rewording the enabled label there means
  // changing it here too. The badge background appends `20` to this colour as a hex alpha, 32 of
  // 255 or about an eighth, which works only with six-digit hex colours.
  const color = label === "فعال" ? colors.accent : colors.mutedForeground;
  return (
    <SettingsCard className="gap-1">
      <View className="flex-row-reverse items-center justify-between gap-3">
        <Text className="min-w-0 flex-1 font-medium">{skill.name}</Text>
        <View
          className="rounded-full border px-2.5 py-0.5"
          style={{ borderColor: color, backgroundColor: `${color}20` }}
        >
          <Text className="text-[12px] leading-[18px]" style={{ color }}>
            {label}
          </Text>
        </View>
      </View>
      {skill.category ? (
        <Text className="text-[12px] text-muted-foreground">{skill.category.name}</Text>
      ) : null}
      {skill.description ? (
        <Text className="text-[13px] text-muted-foreground">{skill.description}</Text>
      ) : null}
    </SettingsCard>
  );
}
