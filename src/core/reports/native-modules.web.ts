/** Browsers have none of these modules, and this file keeps them out of the web build. */
export const notificationsModule = () => null;
export const deviceModule = () => null;
export const applicationModule = () => null;
export const updatesModule = () => null;
