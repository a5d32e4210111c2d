import Archive from "lucide-react-native/icons/archive";
import Phone from "lucide-react-native/icons/phone";

/** Filters for customers and suppliers. `statusQuery` and `presence` turn the choices into query values. */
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

export const presence = (choice: string) => (choice === "all" ? undefined : choice === "with");
