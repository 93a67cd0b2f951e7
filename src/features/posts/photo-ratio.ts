const PREVIEW_RATIOS = [1, 0.8];

/** Width over height of a single photo's frame: the one that cuts off least of the photo. */
export function previewRatio(width: number | null, height: number | null): number {
  if (!width || !height) return 1;
  const distance = (ratio: number) => Math.abs(Math.log(width / height / ratio));
  return PREVIEW_RATIOS.reduce((best, ratio) => (distance(ratio) < distance(best) ? ratio : best));
}
