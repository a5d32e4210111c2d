/** The sections of the dashboard data that the home tab requests. */
export const HOME_SECTIONS = ["revenue", "recent-orders", "menus"];

export type DashboardRecentOrder = {
  id: number | string;
  status: string;
  customer?: string | null;
  itemsCount: number;
  createdAt: string;
  total: number | string;
};

/** A shortcut; `route` is a path of the web panel. */
export type DashboardMenu = { title: string; subtitle: string; icon: string; route: string };

/** The service's response. It contains only the requested sections, and of these only what the user may see. */
export type DashboardStats = {
  revenue?: { today: number | string; ordersToday?: number; series?: (number | null)[] };
  recentOrders?: DashboardRecentOrder[];
  menus?: DashboardMenu[];
};
