/** Without one, a drawing is cut off where it is shown smaller than it was made. */
function ensureViewBox(svg: string): string {
  if (/viewBox\s*=/.test(svg)) return svg;
  const tag = svg.match(/<svg[^>]*>/)?.[0] ?? '';
  const width = tag.match(/\swidth="([\d.]+)"/)?.[1];
  const height = tag.match(/\sheight="([\d.]+)"/)?.[1];
  if (!width || !height) return svg;
  return svg.replace('<svg', `<svg viewBox="0 0 ${width} ${height}"`);
}

/** The drawing in a data address; null if there is none. */
export function decodeSvgDataUri(uri: string): string | null {
  const comma = uri.indexOf(',');
  if (!uri.startsWith('data:image/svg+xml') || comma < 0) return null;
  const payload = uri.slice(comma + 1);
  try {
    if (uri.slice(0, comma).includes(';base64')) return atob(payload);
    return ensureViewBox(decodeURIComponent(payload));
  } catch {
    return null;
  }
}
