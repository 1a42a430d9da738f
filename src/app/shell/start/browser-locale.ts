import { registerLocaleData } from '@angular/common';

/** The formats of the languages that are common in the country, beside English. */
const formats: Readonly<Partial<Record<string, () => Promise<{ default: unknown }>>>> = {
  de: () => import('@angular/common/locales/de'),
  es: () => import('@angular/common/locales/es-US'),
  fr: () => import('@angular/common/locales/fr'),
  ko: () => import('@angular/common/locales/ko'),
  pt: () => import('@angular/common/locales/pt'),
  ru: () => import('@angular/common/locales/ru'),
  vi: () => import('@angular/common/locales/vi'),
  zh: () => import('@angular/common/locales/zh'),
};

/** Returns the language for numbers and dates: the browser's if its formats are known, else American English. */
export async function browserLocale(): Promise<string> {
  const { language } = navigator;
  const [family] = language.split('-');
  if (family === 'en') return language;
  const loaded = await formats[family]?.().catch(() => undefined);
  if (!loaded) return 'en-US';
  registerLocaleData(loaded.default, language);
  return language;
}
