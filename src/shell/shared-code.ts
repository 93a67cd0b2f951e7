let loading: Promise<void> | undefined;

/**
 * Loads what several screens share. The build keeps it out of the first visit and says where it is;
 * a development server sends it along.
 */
export function loadSharedCode(): Promise<void> {
  const { sharedCode } = globalThis as { sharedCode?: string };
  if (!sharedCode) return Promise.resolve();
  loading ??= new Promise((resolve, reject) => {
    const script = document.createElement('script');
    script.src = sharedCode;
    script.onload = () => resolve();
    script.onerror = () => {
      script.remove();
      // The next screen that is opened tries again.
      loading = undefined;
      reject(new Error(`Failed to fetch ${sharedCode}`));
    };
    document.head.append(script);
  });
  return loading;
}
