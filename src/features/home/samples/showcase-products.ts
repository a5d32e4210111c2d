/*
 * Holds the constant categories and products that the showcase page draws. Prices and discounts
 * are finished display texts in Persian digits, so nothing is calculated from them. The stock text
 * serves both as the label and as the value the card compares to choose a colour.
 */
import Flame from "lucide-react-native/icons/flame";
import Headphones from "lucide-react-native/icons/headphones";
import Keyboard from "lucide-react-native/icons/keyboard";
import Laptop from "lucide-react-native/icons/laptop";
import LayoutGrid from "lucide-react-native/icons/layout-grid";
import Smartphone from "lucide-react-native/icons/smartphone";
import Star from "lucide-react-native/icons/star";
import Tablet from "lucide-react-native/icons/tablet";
import Tag from "lucide-react-native/icons/tag";
import Watch from "lucide-react-native/icons/watch";
import type { IconComponent } from "@/ui/icon";

/** In display order, from right to left. */
export const SHOWCASE_CATEGORIES = [
  { id: "all", label: "همه", icon: LayoutGrid },
  { id: "featured", label: "ویژه", icon: Star },
  { id: "new", label: "جدید", icon: Flame },
  { id: "sale", label: "تخفیف‌دار", icon: Tag },
];

/**
 * Exported because the product card compares stock with it; products should use this constant
 * rather than repeat the text.
 */
export const IN_STOCK = "موجود";
const SOLD_OUT = "تمام شده";

export type ShowcaseProduct = {
  id: number;
  name: string;
  /**
   * Digits and separators only; the card appends the currency.
   */
  price: string;
  originalPrice?: string;
  /**
   * Written by hand, so it must be updated together with the prices. For product 1, 25 million
   * instead of 30 million is 16.7% off, rounded to 17.
   */
  discount?: string;
  icon: IconComponent;
  stock: string;
  rating: number;
};

/**
 * The page uses id as the React key, so ids must be unique. The cards appear in this order.
 */
export const SHOWCASE_PRODUCTS: ShowcaseProduct[] = [
  {
    id: 1,
    name: "لپ‌تاپ ایسوس",
    price: "۲۵,۰۰۰,۰۰۰",
    originalPrice: "۳۰,۰۰۰,۰۰۰",
    discount: "۱۷٪",
    icon: Laptop,
    stock: IN_STOCK,
    rating: 4.5,
  },
  { id: 2, name: "گوشی سامسونگ", price: "۱۵,۰۰۰,۰۰۰", icon: Smartphone, stock: IN_STOCK, rating: 4.8 },
  {
    id: 3,
    name: "هدفون بلوتوثی",
    price: "۲,۵۰۰,۰۰۰",
    originalPrice: "۳,۰۰۰,۰۰۰",
    discount: "۱۷٪",
    icon: Headphones,
    stock: IN_STOCK,
    rating: 4.2,
  },
  { id: 4, name: "ساعت هوشمند", price: "۳,۵۰۰,۰۰۰", icon: Watch, stock: SOLD_OUT, rating: 4.6 },
  { id: 5, name: "تبلت آیپد", price: "۲۰,۰۰۰,۰۰۰", icon: Tablet, stock: IN_STOCK, rating: 4.9 },
  {
    id: 6,
    name: "کیبورد مکانیکی",
    price: "۱,۸۰۰,۰۰۰",
    originalPrice: "۲,۲۰۰,۰۰۰",
    discount: "۱۸٪",
    icon: Keyboard,
    stock: IN_STOCK,
    rating: 4.4,
  },
];
