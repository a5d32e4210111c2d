import Check from "lucide-react-native/icons/check";
import ChevronDown from "lucide-react-native/icons/chevron-down";
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import Folder from "lucide-react-native/icons/folder";
import Plus from "lucide-react-native/icons/plus";
import Tag from "lucide-react-native/icons/tag";
import { useMemo, useState } from "react";
import { Keyboard, Pressable, View } from "react-native";
import { usePermissions } from "@/core/access/permission-checks";
import { useProductData } from "@/core/product-data-store";
import { faNumber } from "@/domain/text/fa-number";
import { searchKey } from "@/domain/text/search";
import { useCreateCategory } from "@/records/categories";
import { AppButton } from "@/ui/app-button";
import { cn } from "@/ui/cn";
import { ProductFormSelectorCard } from "@/ui/form/product-form-selector-card";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { EmptyState } from "@/ui/list/empty-state";
import { AppSheet, SheetBody } from "@/ui/sheet/app-sheet";
import { SheetFooterActions } from "@/ui/sheet/sheet-footer-actions";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { SheetSearch } from "@/ui/sheet/sheet-search";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { Toast } from "@/ui/toast";
import { ancestorsOf, type CategoryOption, categoryOptions } from "./category-options";

/** A new category that the user creates without leaving the product form. */
type NewCategory = { name: string; parentId: number | null };

type CategorySelectorProps = {
  selectedIds: readonly number[];
  onSelectionChange: (ids: number[]) => void;
};

export function CategorySelector({ selectedIds, onSelectionChange }: CategorySelectorProps) {
  const { categories, isLoading } = useProductData();
  const { mutateAsync: createCategory } = useCreateCategory(
    "دسته‌بندی جدید ایجاد شد",
    "خطا در ایجاد دسته‌بندی",
  );
  const { can, unknown } = usePermissions();
  const mayCreate = unknown || can("products.categories");
  const [isOpen, setIsOpen] = useState(false);
  const [search, setSearch] = useState("");
  const [expanded, setExpanded] = useState<ReadonlySet<number>>(new Set());
  const [draft, setDraft] = useState<NewCategory>();

  const query = search.trim();
  const wanted = searchKey(query);
  const isNamed = mayCreate && query !== "" && !categories.some(({ name }) => searchKey(name) === wanted);
  const createLabel = isNamed ? `ایجاد «${query}»` : "ایجاد دسته‌بندی جدید";
  const options = useMemo(
    () => categoryOptions(categories, { search: draft ? "" : search, expanded }),
    [categories, search, expanded, draft],
  );
  const names = categories.filter(({ id }) => selectedIds.includes(id)).map(({ name }) => name);

  const open = () => {
    setExpanded(ancestorsOf(categories, selectedIds));
    setIsOpen(true);
  };
  const close = () => setIsOpen(false);
  const startCreation = () => setDraft({ name: query, parentId: null });
  const leaveCreation = () => {
    setDraft(undefined);
    Keyboard.dismiss();
  };
  const toggle = (id: number) =>
    setExpanded((held) =>
      held.has(id) ? new Set([...held].filter((one) => one !== id)) : new Set([...held, id]),
    );
  const pick = (id: number) => {
    haptic.selection();
    if (draft) return setDraft({ ...draft, parentId: draft.parentId === id ? null : id });
    const others = selectedIds.filter((one) => one !== id);
    onSelectionChange(others.length < selectedIds.length ? others : [...selectedIds, id]);
  };

  const { submit: create, isSubmitting } = useSubmitOnce(async ({ name, parentId }: NewCategory) => {
    if (!name.trim()) {
      Toast.show({ type: "error", text1: "خطا", text2: "نام دسته‌بندی را وارد کنید" });
      return;
    }
    const input = { name: name.trim(), active: true, ...(parentId === null ? {} : { parentId }) };
    // The mutation has already shown the error.
    const reply = await createCategory(input).catch(() => null);
    if (!reply) return;
    if (reply.payload) onSelectionChange([...selectedIds, reply.payload.id]);
    setSearch("");
    leaveCreation();
  });

  return (
    <>
      <ProductFormSelectorCard
        icon={Folder}
        accessibilityLabel="انتخاب دسته‌بندی محصول"
        isFilled={selectedIds.length > 0}
        title={selectedIds.length > 0 ? `دسته‌بندی‌ها (${faNumber(selectedIds.length)})` : "دسته‌بندی‌ها"}
        subtitle={
          selectedIds.length > 0 ? names.join("، ") || "…" : "برای گزارش، فیلتر و جست‌وجو دسته‌بندی تعیین کنید"
        }
        onPress={open}
      />
      <AppSheet
        isOpen={isOpen}
        onClose={close}
        savesTyping={!draft}
        title={draft ? "دسته‌بندی جدید" : "انتخاب دسته‌بندی"}
        primaryLabel={draft ? "انصراف" : "تایید"}
        primaryDisabled={isSubmitting}
        onPrimaryPress={draft ? leaveCreation : close}
        scrolls={false}
        isTall
      >
        {draft ? (
          <NewCategoryFields
            draft={draft}
            parentName={categories.find(({ id }) => id === draft.parentId)?.name}
            onChange={setDraft}
            onSubmit={() => create(draft)}
          />
        ) : (
          <SheetSearch
            value={search}
            onChange={setSearch}
            placeholder="جستجو در دسته‌بندی‌ها..."
            accessibilityLabel="جستجو در دسته‌بندی‌ها"
          />
        )}
        <SheetBody
          footer={
            draft ? (
              <SheetFooterActions
                primaryLabel="ایجاد دسته‌بندی"
                isSaving={isSubmitting}
                primaryDisabled={!draft.name.trim()}
                onPrimaryPress={() => create(draft)}
              />
            ) : mayCreate ? (
              <SheetFooterActions>
                <AppButton variant="outline" icon={Plus} label={createLabel} onPress={startCreation} />
              </SheetFooterActions>
            ) : null
          }
        >
          {isLoading ? (
            <Text className="py-10 text-center text-muted-foreground">در حال بارگذاری...</Text>
          ) : options.length === 0 ? (
            <EmptyState
              icon={Folder}
              title={query && !draft ? "دسته‌بندی یافت نشد" : "هیچ دسته‌بندی وجود ندارد"}
              actionLabel={isNamed && !draft ? createLabel : undefined}
              onAction={startCreation}
            />
          ) : (
            <View className="overflow-hidden rounded-2xl border border-border bg-surface">
              {options.map((option, index) => (
                <CategoryOptionRow
                  key={option.category.id}
                  {...option}
                  isFirst={index === 0}
                  isChosen={
                    draft ? option.category.id === draft.parentId : selectedIds.includes(option.category.id)
                  }
                  onToggle={() => toggle(option.category.id)}
                  onPress={() => pick(option.category.id)}
                />
              ))}
            </View>
          )}
        </SheetBody>
      </AppSheet>
    </>
  );
}

type NewCategoryFieldsProps = {
  draft: NewCategory;
  parentName: string | undefined;
  onChange: (draft: NewCategory) => void;
  onSubmit: () => void;
};

function NewCategoryFields({ draft, parentName, onChange, onSubmit }: NewCategoryFieldsProps) {
  return (
    <View className="gap-1 px-5 pb-2">
      <View className="justify-center">
        <SheetInput
          autoFocus
          value={draft.name}
          onChangeText={(name) => onChange({ ...draft, name })}
          onSubmitEditing={onSubmit}
          returnKeyType="done"
          placeholder="نام دسته‌بندی جدید..."
          accessibilityLabel="نام دسته‌بندی جدید"
          style={{ paddingRight: 40 }}
        />
        <View pointerEvents="none" className="absolute right-3">
          <Icon as={Tag} size={ICON_SIZE.sm} color="mutedForeground" />
        </View>
      </View>
      <View className="min-h-11 flex-row-reverse items-center justify-between">
        <Text numberOfLines={1} className="shrink text-[13px] text-muted-foreground">
          {parentName ? `دستهٔ والد: ${parentName}` : "دستهٔ والد را انتخاب کنید (اختیاری)"}
        </Text>
        {parentName ? (
          <TextLink
            className="px-2"
            label="حذف والد"
            onPress={() => onChange({ ...draft, parentId: null })}
          />
        ) : null}
      </View>
    </View>
  );
}

type CategoryOptionRowProps = CategoryOption & {
  isFirst: boolean;
  isChosen: boolean;
  onToggle: () => void;
  onPress: () => void;
};

function CategoryOptionRow({
  category: { name, description },
  level,
  hasChildren,
  isExpanded,
  isFirst,
  isChosen,
  onToggle,
  onPress,
}: CategoryOptionRowProps) {
  return (
    <View
      className={cn(
        "flex-row-reverse items-center",
        !isFirst && "border-separator border-t",
        isChosen && "bg-accent-soft",
      )}
      style={{ paddingRight: 2 + 24 * level }}
    >
      {hasChildren ? (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={`زیرمجموعه‌های ${name}`}
          aria-expanded={isExpanded}
          onPress={onToggle}
          className="h-11 w-10 items-center justify-center"
        >
          <Icon as={isExpanded ? ChevronDown : ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" />
        </Pressable>
      ) : (
        <View className="w-10" />
      )}
      <Pressable
        accessibilityRole="checkbox"
        aria-checked={isChosen}
        accessibilityLabel={name}
        onPress={onPress}
        className="min-h-12 flex-1 flex-row-reverse items-center gap-2 py-2 pl-4 active:opacity-70"
      >
        <View className="min-w-0 flex-1">
          <Text numberOfLines={1} className={cn(isChosen && "font-medium text-accent-soft-foreground")}>
            {name}
          </Text>
          {typeof description === "string" && description ? (
            <Text numberOfLines={1} className="text-[12px] text-muted-foreground">
              {description}
            </Text>
          ) : null}
        </View>
        {isChosen ? <Icon as={Check} size={ICON_SIZE.sm} color="accentSoftForeground" /> : null}
      </Pressable>
    </View>
  );
}
