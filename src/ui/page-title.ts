/** Only browsers name the page; phones read out the screen's heading. */
export function usePageTitle(_title: string | undefined) {}
