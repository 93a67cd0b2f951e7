import { Redirect, useLocalSearchParams } from 'expo-router';

/** Signing in and creating an account are one screen; old links to the second one lead there. */
export function SignUpRedirect() {
  const { returnTo } = useLocalSearchParams<{ returnTo?: string }>();
  const params = returnTo ? { returnTo } : {};
  return <Redirect href={{ pathname: '/(auth)/signin', params }} />;
}
