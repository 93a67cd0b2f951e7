import '@expo/metro-runtime';
import { ExpoRoot } from 'expo-router';
import { renderRootComponent } from 'expo-router/build/renderRootComponent';
import { settleAddress } from '#/core/incoming-address';
import { useSessionStore } from '#/core/session';

function App() {
  const { routeFiles } = require('./shell/route-files');
  // By itself the router would take the address from before it was settled.
  return <ExpoRoot context={routeFiles} location={new URL(window.location.href)} />;
}

// The router reads the address once, as it starts; by then it has to name one screen.
useSessionStore
  .getState()
  .init()
  .finally(() => {
    const { pathname, search, hash } = window.location;
    const settled = settleAddress(pathname + search, !!useSessionStore.getState().session);
    if (settled !== pathname + search) window.history.replaceState(null, '', settled + hash);
    renderRootComponent(App);
  });
