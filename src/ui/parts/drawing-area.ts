/** Props of a `View` over which a finger draws. Only a browser needs any. */
export const drawingArea = {};
