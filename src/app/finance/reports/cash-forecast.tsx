export { CashForecastScreen as default } from "@/features/finance/reports/cash-forecast/cash-forecast-screen";
