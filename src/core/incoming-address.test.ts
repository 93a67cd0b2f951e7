import { expect, test } from 'vitest';
import { pathOf } from '#/core/incoming-link';
import { settleAddress } from './incoming-address';

const id = '3f2b8a9e-2c1d-4f5a-9b7c-0d1e2f3a4b5c';
const failed = '?error=invalid_request&error_code=bad_oauth_state';
const signIn = (address: string) => `/(auth)/signin?returnTo=${encodeURIComponent(address)}`;

test.each([
  // address, for a visitor, signed in
  ['/?x=1', '/?x=1', '/(app)/(feed)?x=1'],
  [`/page/${id}?tab=avis`, signIn(`/page/${id}?tab=avis`), `/(app)/page/${id}?tab=avis`],
  ['/page/maison.nia', '/(public)/page/maison.nia', '/(app)/page/maison.nia'],
  [`/produit/${id}`, `/(public)/produit/${id}`, `/(app)/produit/${id}`],
  [`/page/${id}/reviews`, signIn(`/page/${id}/reviews`), `/page/${id}/reviews`],
  ['/boutique/nia', '/(public)/boutique/nia', '/(app)/page/nia'],
  ['/checkout/method?for=page', signIn('/checkout/method?for=page'), '/checkout/method?for=page'],
  ['/(app)/(me)/profile', signIn('/(app)/(me)/profile'), '/(app)/(me)/profile'],
  ['/auth-callback?code=1', '/auth-callback?code=1', '/auth-callback?code=1'],
  ['/reset-password', signIn('/reset-password'), '/reset-password'],
  [`/${failed}`, `/auth-callback${failed}`, `/auth-callback${failed}`],
])('%s leads to one screen', (address, visitor, signedIn) => {
  expect(settleAddress(address, false)).toBe(visitor);
  expect(settleAddress(address, true)).toBe(signedIn);
});

test.each([
  ['dedevav://auth-callback?code=1', '/auth-callback?code=1'],
  ['dedevav:///page/nia', '/page/nia'],
  ['https://example.com/produit/7?x=1', '/produit/7?x=1'],
  ['https://example.com', '/'],
  ['/cart', '/cart'],
])('the link %s has a path', (link, path) => {
  expect(pathOf(link)).toBe(path);
});
