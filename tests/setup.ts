import WebSocket from 'ws';

// Node 20 has no WebSocket of its own, and the app's client needs one to be made.
globalThis.WebSocket ??= WebSocket as never;
