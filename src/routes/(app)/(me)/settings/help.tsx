/*
 * Forwards this settings address to the support route, rendering nothing of its own.
 */
import { Redirect } from 'expo-router';

export default function Route() {
  return <Redirect href="/(app)/(support)/support" />;
}
