/** Whether a mouse moves over a wide window. A phone's rails are swiped. */
export function useIsWideWebPointer(_breakpoint?: number): boolean {
  return false;
}
