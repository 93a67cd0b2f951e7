/** The site greets visitors at its start address. */
export const hasLandingPage = true;

/**
 * The build writes the page's first screen into the HTML, for those who wait for the app. Takes it
 * away, and returns how far it was scrolled and the label of the control that was pressed meanwhile.
 */
export function takeOverFirstScreen(): { scrolled: number; pressed?: string | null } {
  const screen = document.getElementById('first-screen');
  if (!screen) return { scrolled: 0 };
  const scrolled = Math.max(...Array.from(screen.querySelectorAll('*'), (it) => it.scrollTop));
  const pressed = screen.querySelector('[aria-busy]')?.getAttribute('aria-label');
  screen.remove();
  return { scrolled, pressed };
}

/** Presses the control of this name, once the router keeps the history: before, "back" would fail. */
export function pressControl(label: string): void {
  const press = () => {
    if (!window.history.state?.id) return void setTimeout(press, 50);
    document.querySelector<HTMLElement>(`#root [aria-label="${CSS.escape(label)}"]`)?.click();
  };
  setTimeout(press, 50);
}
