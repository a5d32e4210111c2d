/** A browser has none of them, and a web build carries nothing of them. */
export const notificationsModule = () => null;
export const deviceModule = () => null;
export const applicationModule = () => null;
export const updatesModule = () => null;
