// What the app sends to the function `beauty-assistant`, and what it answers.

/** What a conversation is about. */
export const ASSISTANT_CONTEXT_KINDS = [
  'NONE',
  'SKIN_ANALYSIS',
  'PRODUCT_AUTHENTICITY',
  'SHARE',
] as const;
export type AssistantContextKind = (typeof ASSISTANT_CONTEXT_KINDS)[number];

export const QUESTION_MAX_LENGTH = 1000;

export interface BeautyAssistantRequest {
  /** Null begins a new one. */
  conversationId: string | null;
  /** The acting Page; null for the person themselves. */
  pageId: string | null;
  message: string;
  /** Of a new conversation. */
  contextKind: AssistantContextKind;
  contextId: string | null;
  /** Chosen by the device: a question that is sent again is neither asked nor counted twice. */
  questionId?: string;
}

export interface AssistantAnswer {
  id: string;
  content: string;
  off_topic: boolean;
  product_ids: string[];
  created_at: string;
}

export interface BeautyAssistantReply {
  ok: true;
  conversationId: string;
  answer: AssistantAnswer;
}
