import { useSettled } from '#/ui/use-settled';

/** What was typed into a search, trimmed, once it has stood for a moment. */
export const useDebouncedText = (text: string): string => useSettled(text, 350).trim();
