import { bioSchema, citySchema, displayNameSchema } from '#/features/auth/profile-rules';

/** The first rule that the form breaks, as its coded message. */
export function checkProfile(form: { name: string; bio: string; city: string }): string | null {
  const checks = [
    form.city.trim() ? citySchema.safeParse(form.city) : null,
    displayNameSchema.safeParse(form.name),
    bioSchema.safeParse(form.bio),
  ];
  for (const check of checks) if (check?.error) return check.error.issues[0]?.message ?? null;
  return null;
}
