/**
 * Accepts ASCII letters, digits, dots, underscores and hyphens; an empty name fails.
 */
export const INVALID_USERNAME_MESSAGE =
  "نام کاربری باید با حروف انگلیسی، عدد، نقطه، خط تیره یا زیرخط وارد شود";

export const isUsername = (username: string) => /^[a-zA-Z0-9._-]+$/.test(username);
