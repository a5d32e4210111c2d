/*
 * Renders components from `@/ui` with sample data on one route, so their states can be seen and
 * pressed. The `page` search parameter picks one of four special views; otherwise an interactive
 * screen with a header, filters, sheets and dialogs appears. On that screen a press sets state in
 * `Gallery`, the state goes down as a prop, and the component's callback sets it back. Several
 * handlers also write a word to a log line on the screen.
 */
import { useLocalSearchParams } from "expo-router";
import { HeroUINativeProvider } from "heroui-native";
import Bell from "lucide-react-native/icons/bell";
import Box from "lucide-react-native/icons/box";
import Folder from "lucide-react-native/icons/folder";
import { useState } from "react";
import { Pressable, ScrollView, TextInput, View } from "react-native";
import { SafeAreaProvider } from "react-native-safe-area-context";
import { AppLoadingScreen } from "@/ui/app-loading-screen";
import { AppSheet } from "@/ui/app-sheet";
import { ChoiceChip } from "@/ui/choice-chip";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { DarkModeSegmentedControl, DarkModeToggle } from "@/ui/dark-mode-control";
import { EmptyState } from "@/ui/empty-state";
import { ErrorState } from "@/ui/error-state";
import { FieldLabel } from "@/ui/field-label";
import { FilterBar, FilterSelect, getSelectedOption } from "@/ui/filter-bar";
import { FormPageHeader } from "@/ui/form-page-header";
import { HeaderBackButton } from "@/ui/header-back-button";
import { ImageZoomViewer } from "@/ui/image-zoom-viewer";
import { MobileListHeader } from "@/ui/list-header";
import { LockedNote } from "@/ui/locked-note";
import { ParmelLogotype } from "@/ui/logotype";
import { NotBuiltYet } from "@/ui/not-built-yet";
import { ProductFormSelectorCard } from "@/ui/product-form-selector-card";
import {
  MobileScreenHeader,
  MobileScreenHeaderCloseAction,
  MobileScreenHeaderPrimaryAction,
} from "@/ui/screen-header";
import { SegmentedTabs } from "@/ui/segmented-tabs";
import { FastModal, SheetField, SheetFieldRow } from "@/ui/sheet";
import { SheetInput } from "@/ui/sheet-input";
import { SkeletonRows } from "@/ui/skeleton-rows";
import { StatusIconTile } from "@/ui/status-icon-tile";
import { Text } from "@/ui/text";
import { AppThemeProvider } from "@/ui/theme-provider";
import { ToastManager, useToast } from "@/ui/toast";

/**
 * The value comes from the position, not the label: index 0 is falsy and becomes "all", "خواربار"
 * at index 2 becomes "2", and the last label becomes "9". Inserting a label in the middle shifts
 * the values after it, including the "2" that `cat` starts with. "all" must stay first, because
 * the reset and the `active` checks compare with it.
 */
const options = [
  "همه",
  "نوشیدنی گرم",
  "خواربار",
  "روغن",
  "لبنیات",
  "تنقلات",
  "بهداشتی",
  "میوه",
  "گوشت",
  "مرغ",
].map((label, i) => ({ value: i ? String(i) : "all", label }));
/**
 * `t` is both the visible text and the accessibility label, so a screen reader or a test finds the
 * button by the words shown on it.
 */
const B = ({ t, f }: { t: string; f: () => void }) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={t}
    onPress={f}
    className="rounded-xl border border-border bg-surface px-3 py-2"
  >
    <Text>{t}</Text>
  </Pressable>
);

/**
 * Owns the state of the whole gallery. The overlays hold no open flag here that `Gallery` doesn't
 * pass them, so each needs a callback that sets its flag back.
 */
function Gallery() {
  // The type argument is not checked at run time. A missing or unknown `page` matches none of the
  // comparisons below and ends at the interactive screen.
  const { page } = useLocalSearchParams<{ page?: string }>();
  const [q, setQ] = useState("");
  const [so, setSo] = useState(false);
  // Means that the filter bar is shown, not that a filter is set. The header button flips it and
  // is also highlighted by it, while the bar's own `active` depends on `cat`.
  const [vis, setVis] = useState(true);
  // Starts on a real category instead of "all", so the bar shows its active state and its reset
  // from the first render.
  const [cat, setCat] = useState("2");
  const [sheet, setSheet] = useState(false);
  // Set from a button inside the first sheet, which leaves `sheet` true. Both sheets are then open
  // at once, and closing the second returns to the first.
  const [sheet2, setSheet2] = useState(false);
  const [dialog, setDialog] = useState(false);
  const [modal, setModal] = useState(false);
  const [zoom, setZoom] = useState(false);
  // Must equal one of the values "a", "b" or "c" of the tabs in the form view.
  const [tab, setTab] = useState("a");
  // Trace of the handlers that ran, shown in the text with the test ID "log". Some handlers
  // replace it and others append: from "-", closing the sheet gives "- close", and confirming the
  // dialog then gives "- close deleted".
  const [log, setLog] = useState("-");
  const toast = useToast();
  // The early returns start here, below the last hook. React matches hooks by call order, so a
  // hook placed after one of them would run for some values of `page` and not for others, and
  // would break when the parameter changes.
  if (page === "loading") return <AppLoadingScreen branded version="1.0.0" />;
  if (page === "notbuilt") return <NotBuiltYet />;
  // Loading, error and empty states share one scroll view for comparison. Their handlers are
  // empty, so pressing a button leaves the view as it is.
  if (page === "states")
    return (
      <ScrollView className="flex-1 bg-background">
        <View className="p-4">
          <SkeletonRows count={3} />
        </View>
        <ErrorState title="خطا در بارگذاری دسته‌بندی‌ها" onRetry={() => {}} />
        <EmptyState
          icon={Box}
          title="هنوز محصولی ندارید"
          message="اولین محصول را بسازید تا اینجا ببینید."
          actionLabel="افزودن محصول"
          onAction={() => {}}
        />
      </ScrollView>
    );
  // Shows form parts in contrasting states side by side: a selector card with and without
  // `isFilled`, a chip selected and not, and tab counts of 150, 3 and 0. The save action is fixed
  // in its loading state with its label kept. The tabs are the one part here driven by `Gallery`
  // state. `as const` on the statuses keeps their literal types, so a misspelt one can fail type
  // checking.
  if (page === "form")
    return (
      <View className="flex-1 bg-background">
        <FormPageHeader
          title="ویرایش دسته‌بندی"
          primaryAction={
            <MobileScreenHeaderPrimaryAction label="ذخیره" loading keepLabelWhileLoading disabled />
          }
          secondaryAction={<MobileScreenHeaderCloseAction accessibilityLabel="بستن" />}
        />
        <View className="gap-3 p-4">
          <FieldLabel rootClassName="self-end" className="text-right">
            نام دسته‌بندی *
          </FieldLabel>
          <ProductFormSelectorCard
            title="دسته‌بندی"
            subtitle="دسته‌بندی را انتخاب کنید"
            icon={Folder}
            onPress={() => {}}
          />
          <ProductFormSelectorCard
            title="قیمت"
            subtitle="۳۸۵٬۰۰۰ تومان"
            isFilled
            icon={Box}
            onPress={() => {}}
          />
          <View className="flex-row-reverse gap-2">
            <ChoiceChip label="درصد" selected onPress={() => {}} />
            <ChoiceChip label="مبلغ" selected={false} onPress={() => {}} />
          </View>
          <SegmentedTabs
            accessibilityLabel="نما"
            value={tab}
            onChange={setTab}
            options={[
              { value: "a", label: "همه", count: 150 },
              { value: "b", label: "مال من", count: 3 },
              { value: "c", label: "بدون مسئول", count: 0 },
            ]}
          />
          <LockedNote text="دسترسی تخفیف دستی ندارید؛ فقط کد تخفیف را می‌توانید وارد کنید و این متن دراز است." />
          <View className="flex-row-reverse gap-2">
            {(["confirmed", "active", "draft", "inactive", "archived", "cancelled"] as const).map((s) => (
              <StatusIconTile key={s} status={s} size={48} radius={12} />
            ))}
          </View>
          <DarkModeSegmentedControl />
          <DarkModeToggle variant="row" />
          <View className="flex-row">
            <DarkModeToggle />
          </View>
          <ParmelLogotype />
        </View>
      </View>
    );
  // The overlays at the end of this tree are rendered on each pass and told by a prop whether to
  // show. If a close callback left its flag true, the next press on the opening button would set
  // true again and change nothing.
  return (
    <View className="flex-1 bg-background">
      <MobileListHeader
        title="محصولات"
        icon={Box}
        searchQuery={q}
        onSearchChange={setQ}
        searchOpen={so}
        onSearchOpenChange={setSo}
        onFilterPress={() => setVis(!vis)}
        filterActive={vis}
        onAddPress={() => setLog("add")}
        addAccessibilityLabel="افزودن محصول"
      />
      <FilterBar visible={vis} active={cat !== "all"} onReset={() => setCat("all")}>
        <FilterSelect
          icon={Bell}
          placeholder="وضعیت"
          value={options[0]}
          options={options}
          onValueChange={setCat}
        />
        <FilterSelect
          icon={Folder}
          placeholder="دسته"
          isActive={cat !== "all"}
          value={getSelectedOption(options, cat)}
          options={options}
          onValueChange={setCat}
        />
        <FilterSelect
          icon={Box}
          placeholder="واحد"
          value={options[0]}
          options={options}
          onValueChange={setCat}
          disabled
        />
      </FilterBar>
      <MobileScreenHeader
        title="جزئیات سفارش خیلی خیلی دراز که جا نمی‌شود"
        rightAction={<HeaderBackButton onPress={() => setLog("back")} />}
      />
      <View className="gap-3 p-4">
        <View className="flex-row-reverse flex-wrap gap-2">
          <B t="شیت" f={() => setSheet(true)} />
          <B t="پرسش" f={() => setDialog(true)} />
          <B t="مودال" f={() => setModal(true)} />
          <B t="عکس" f={() => setZoom(true)} />
          <B
            t="موفق"
            f={() => toast.show({ type: "success", text1: "انجام شد", text2: "محصول ذخیره شد." })}
          />
          <B
            t="ناموفق"
            f={() =>
              toast.show({
                type: "error",
                text1: "خطا",
                text2: "اتصال به سرور برقرار نشد. اینترنت را بررسی کنید.",
                action: { label: "تلاش دوباره", onPress: () => setLog("retry") },
              })
            }
          />
        </View>
        <Text testID="log">{log}</Text>
        <Text className="font-num-bold text-[24px]">
          18,450,000 <Text className="text-[14px]">تومان</Text>
        </Text>
        <View className="rounded-2xl border border-border bg-surface p-3">
          <Text className="font-medium">چای سیاه شهرزاد 500 گرمی</Text>
          <Text className="text-[12px] text-muted-foreground">نوشیدنی گرم</Text>
        </View>
      </View>
      <AppSheet
        isOpen={sheet}
        onClose={() => {
          // The updater form appends to the newest value. If a close follows "saved" within the
          // same batch, the log reads "saved close" instead of losing "saved" to an older render's
          // value.
          setLog((l) => `${l} close`);
          setSheet(false);
        }}
        title="ثبت کد رهگیری"
        primaryLabel="ثبت"
        onPrimaryPress={() => {
          // Replaces the log, so earlier entries are dropped and the save stands alone.
          setLog("saved");
          // Closes by the flag directly and not through the `onClose` above, so this handler adds
          // no "close" to the log itself.
          setSheet(false);
        }}
      >
        <SheetField label="روش ارسال">
          <SheetInput defaultValue="پست پیشتاز" accessibilityLabel="روش ارسال" />
        </SheetField>
        <SheetFieldRow>
          <SheetField className="flex-1" label="کد رهگیری" error="کد رهگیری ۲۴ رقم است.">
            <SheetInput invalid defaultValue="۲۱۴۳۶۵۸۷" />
          </SheetField>
          <SheetField className="flex-1" label="تاریخ ارسال">
            <SheetInput defaultValue="۱ دی ۱۴۰۵" />
          </SheetField>
        </SheetFieldRow>
        <SheetField label="توضیحات">
          <SheetInput placeholder="تحویل به نگهبانی" />
        </SheetField>
        <B t="شیت دوم" f={() => setSheet2(true)} />
        {Array.from({ length: 12 }, (_, i) => (
          <Text key={String(i)}>ردیف {i}</Text>
        ))}
      </AppSheet>
      <AppSheet
        isOpen={sheet2}
        onClose={() => setSheet2(false)}
        title="دومی"
        primaryLabel="تایید"
        primaryDisabled
      >
        <TextInput />
        <Text>سلام</Text>
      </AppSheet>
      <ConfirmDialog
        open={dialog}
        onOpenChange={setDialog}
        title="این محصول حذف شود؟"
        description="محصول از فهرست و فروشگاه شما برداشته می‌شود و برنمی‌گردد."
        confirmLabel="حذف"
        cancelLabel="انصراف"
        confirmTone="danger"
        onConfirm={() => setLog((l) => `${l} deleted`)}
      />
      <FastModal visible={modal} onRequestClose={() => setModal(false)} dismissOnBackdropPress>
        <View className="rounded-2xl bg-surface p-6">
          <Text>پنجره</Text>
        </View>
      </FastModal>
      <ImageZoomViewer
        visible={zoom}
        uri="https://parmel.test/a.png"
        title="بعد"
        onClose={() => setZoom(false)}
      />
    </View>
  );
}

/**
 * Puts the providers above `Gallery`. Context reaches only descendants, so hooks that read these
 * providers belong in `Gallery`; called in this function, they would run outside them.
 */
export default function Scratch() {
  // `ToastManager` is a sibling of `Gallery`, so it stays mounted whichever view `Gallery`
  // returns. Toasts default to the top of the screen through the provider's config.
  return (
    <SafeAreaProvider>
      <AppThemeProvider>
        <HeroUINativeProvider
          config={{
            devInfo: { stylingPrinciples: false },
            toast: { defaultProps: { placement: "top", variant: "default" } },
          }}
        >
          <ToastManager />
          <Gallery />
        </HeroUINativeProvider>
      </AppThemeProvider>
    </SafeAreaProvider>
  );
}
