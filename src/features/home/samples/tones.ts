export const RED = "#EF4444";
export const AMBER = "#F59E0B";
export const GREEN = "#10B981";
export const BLUE = "#3B82F6";
export const GREY = "#6B7280";

/** Returns the colour with low opacity, for backgrounds. */
export const soft = (tone: string) => `${tone}1F`;
