/** Tells whenever the browser tab is shown or hidden. */
export function onForegroundChange(listener: (inFront: boolean) => void): () => void {
  const tell = () => listener(document.visibilityState === 'visible');
  document.addEventListener('visibilitychange', tell);
  return () => document.removeEventListener('visibilitychange', tell);
}
