export { SignUpRedirect as default } from '#/features/auth/SignUpRedirect';
