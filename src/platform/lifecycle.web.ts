// In a browser, TanStack Query and the auth client follow the tab and the network by themselves.
export function connectQueriesToDevice(): void {}
export function refreshTokensInFront(_auth: unknown): void {}
