/** Counts for windows that are opened afterwards. */
export const nativeTheme: { themeSource: "system" | "light" | "dark" } = { themeSource: "system" };
