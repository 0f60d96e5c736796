/** Applies to windows opened afterwards. */
export const nativeTheme: { themeSource: "system" | "light" | "dark" } = { themeSource: "system" };
