import Archive from "lucide-react-native/icons/archive";
import Phone from "lucide-react-native/icons/phone";

/** Filters customers or suppliers by status. `statusQuery` turns the choice into query parameters. */
export const STATUS_FILTER = {
  icon: Archive,
  placeholder: "وضعیت",
  options: [
    { value: "live", label: "فعال و غیرفعال" },
    { value: "active", label: "فعال" },
    { value: "inactive", label: "غیرفعال" },
    { value: "archived", label: "بایگانی‌شده" },
  ],
};

export const MOBILE_FILTER = {
  icon: Phone,
  placeholder: "شماره موبایل",
  width: 220,
  options: [
    { value: "all", label: "همه شماره‌های موبایل" },
    { value: "with", label: "دارای شماره موبایل" },
    { value: "without", label: "بدون شماره موبایل" },
  ],
};

export function statusQuery(status: string): { active?: boolean; archived?: boolean } {
  if (status === "archived") return { archived: true };
  return status === "live" ? {} : { active: status === "active" };
}

/** Turns the choice in `MOBILE_FILTER`, or in a similar filter, into a query value. */
export const presence = (choice: string) => (choice === "all" ? undefined : choice === "with");
