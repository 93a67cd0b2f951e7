/** The plurals of the app's two languages, for phones, whose engine knows none. */
export class PluralRules {
  private readonly isFrench: boolean;

  constructor(language: string) {
    this.isFrench = language.startsWith('fr');
  }

  select(count: number): 'one' | 'other' {
    const isOne = this.isFrench ? Math.abs(count) < 2 : count === 1;
    return isOne ? 'one' : 'other';
  }

  resolvedOptions() {
    return { pluralCategories: ['one', 'other'] };
  }
}

if (!('PluralRules' in Intl)) Object.assign(Intl, { PluralRules });
