import { useIsFocused } from 'expo-router';
import { useEffect } from 'react';
import { config } from '#/config';

// Screens stay mounted below others, and the next one may come before the last has gone.
const titles: string[] = [];

function show() {
  const title = titles.at(-1);
  document.title = title ? `${title} · ${config.brandName}` : config.brandName;
}

/** Names the page in the browser while the screen is open, which tells that another one opened. */
export function usePageTitle(title: string | undefined) {
  const isFocused = useIsFocused();
  useEffect(() => {
    if (!isFocused || !title) return;
    titles.push(title);
    show();
    return () => {
      titles.splice(titles.lastIndexOf(title), 1);
      show();
    };
  }, [isFocused, title]);
}
