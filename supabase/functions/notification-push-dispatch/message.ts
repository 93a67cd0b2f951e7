import {
  notificationTypeKey,
  ownText,
  type TemplateValues,
  textVariables,
} from '../../../src/features/notifications/notification-text.ts';
import en from '../../../src/i18n/en/notifications.ts';
import fr from '../../../src/i18n/fr/notifications.ts';
import { languageOf } from '../../../src/i18n/languages.ts';
import type { PushMessage } from '../_shared/push/service.ts';

export interface QueuedPush {
  id: number;
  push_token: string;
  language: string;
  type: string;
  /** The Page that it is for; null when it is for the person. */
  page_id: string | null;
  actor_name: string | null;
  target_type: string | null;
  target_id: string | null;
  body_i18n: TemplateValues;
  /** For what moderation removed: "comment", "page", "post", "product" or "review". */
  removed_kind: string | null;
}

/** The words of the notifications list, in the reader's language. */
export function messageOf(push: QueuedPush, brandName: string): PushMessage {
  const { type, body_i18n: values } = push;
  const texts = { en, fr }[languageOf(push.language)];
  const types: Partial<Record<string, string>> = texts.types;
  const template =
    types[notificationTypeKey(type, values, push.removed_kind)] ?? texts.types.fallback;
  const name = push.actor_name ?? texts.fallbackActor;
  const variables: Partial<Record<string, string>> = {
    ...textVariables(type, values, name, texts.scanQuality),
    brandName,
  };
  return {
    to: push.push_token,
    title: brandName,
    body:
      ownText(type, values) ?? template.replace(/\{\{(\w+)\}\}/g, (_, key) => variables[key] ?? ''),
    data: {
      type,
      ...(push.page_id && { page_id: push.page_id }),
      ...(push.target_type && { target_type: push.target_type }),
      ...(push.target_id && { target_id: push.target_id }),
    },
  };
}
