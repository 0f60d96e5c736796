/** The licence of everything that the editor itself draws and plays. */
export const ORIGINAL_LICENSE_ID = "halvane-original-assets";
/** The licence of the pictures in their current drawing. */
export const CURRENT_ART_LICENSE_ID = "halvane-renaissance";
