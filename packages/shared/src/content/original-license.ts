/** The licence of everything that the editor itself draws and plays. */
export const ORIGINAL_LICENSE_ID = "halvane-original-assets";
