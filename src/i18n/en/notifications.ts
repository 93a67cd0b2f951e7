/**
 * Maps notification codes to the English sentences shown for them, next to the texts of the
 * notification list and the team broadcast. Double-brace names are filled in at display time, so a
 * sentence works only if its caller passes the same names: SCAN_GIFTED_SKIN needs count, quality
 * and days, while SCAN_GIFTED needs none. The value of name depends on the entry: a person or Page
 * in most social entries, but the automation's own title in the AUTOMATION_PAUSED group. Suffixes
 * such as _PAGE and _PROFILE give a narrower wording of a base code, so
 * IDENTITY_VERIFICATION_REJECTED_PAGE adds the level that the base sentence leaves out.
 */
export default {
  list: {
    title: 'Notifications',
    pageSubtitle: 'Notifications for "{{name}}"',
    unread: 'Unread',
    empty: 'No notifications yet.',
    markAllRead: 'Mark all as read',
  },
  fallbackActor: 'Someone',
  adminBroadcast: {
    title: 'Message from the team',
    error: 'Message not found or already removed.',
    completeNow: 'Complete now',
  },
  scanQuality: {
    GO: 'Go',
    GO_PLUS: 'Go++',
    GO_DEEP: 'Go Deep',
  },
  types: {
    REACTION_POST: '{{name}} liked your post',
    REACTION_MESSAGE: '{{name}} reacted to your message',
    REACTION_COMMENT: '{{name}} liked your comment',
    COMMENT_POST: '{{name}} commented on your post',
    COMMENT_REPLY: '{{name}} replied to your comment',
    SHARE_POST: '{{name}} shared your post',
    FOLLOW: '{{name}} started following you',
    FOLLOW_VIA_CODE: '{{name}} just followed you using your Follow Code — say hi!',
    FRIEND_REQUEST: '{{name}} sent you a friend request',
    FRIEND_ACCEPTED: '{{name}} accepted your friend request',
    MESSAGE: '{{name}} sent you a message',
    MESSAGE_REQUEST: '{{name}} sent you a message request',
    MESSAGE_REQUEST_ACCEPTED: "{{name}} accepted your message request — you're now friends",
    PAGE_INVITE: '{{name}} invited you to manage a Page',
    PAGE_INVITE_ACCEPTED: '{{name}} accepted your invitation to manage a Page',
    PAGE_INVITE_DECLINED: '{{name}} declined your invitation to manage a Page',
    PRODUCT_INTEREST: '{{name}} is interested in one of your products',
    ORDER_RECEIVED: '{{name}} sent a cart to your shop',
    REVIEW: '{{name}} left a review on your shop',
    REVIEW_REPLY: '{{name}} replied to your review',
    SANCTION_LIFTED: 'A suspension was lifted',
    APPEAL_ACCEPTED: 'Your appeal was accepted',
    APPEAL_REJECTED: 'Your appeal was rejected',
    WARNING: 'You received a warning',
    CONTENT_REMOVED: 'Content you posted was removed',
    CONTENT_REMOVED_POST: 'One of your posts was removed',
    CONTENT_REMOVED_COMMENT: 'One of your comments was removed',
    CONTENT_REMOVED_REVIEW: 'One of your reviews was removed',
    CONTENT_REMOVED_PRODUCT: 'A product from your shop was removed',
    CONTENT_REMOVED_PAGE: 'One of your Pages was deleted',
    PICTURE_REMOVED:
      'A profile or cover photo was removed: it seems to break the rules. If this is a mistake, write to support.',
    SYSTEM_PUSH_DOWN: 'Push notifications have stopped going out — check the Vault secrets',
    SYSTEM_PUSH_RECOVERED: 'Push notifications are working again',
    SYSTEM_MAIL_DOWN: 'E-mails have stopped going out — check the mail service and its settings',
    SYSTEM_MAIL_RECOVERED: 'E-mails are going out again',
    SYSTEM_NETWORK_DEGRADED: 'The network is degraded for users — many requests have to be retried',
    SYSTEM_NETWORK_RECOVERED: 'The network is back to normal for users',
    SECURITY_PROBE_DETECTED: 'An account triggered a suspicious probing alert',
    PAGE_PREMIUM_ACTIVATED: 'Your Page is now Premium! Click here to see the benefits',
    PAGE_PREMIUM_DEACTIVATED: 'Your Page is no longer Premium',
    PROFILE_PREMIUM_ACTIVATED: 'Your Profile is now Premium! Click here to see the benefits',
    PROFILE_PREMIUM_DEACTIVATED: 'Your Profile is no longer Premium',
    ADMIN_INFO: 'The {{brandName}} team has a message for you',
    ADMIN_REMINDER: 'The {{brandName}} team invites you to complete your profile',
    PROSPECTION_SHOP: "This shop's items might interest you",
    PROSPECTION_PRODUCT: 'This item might be interesting, take a look',
    PROSPECTION_POST: 'This post is getting a lot of reactions, check it out…',
    AUTOMATION_PAUSED: 'Automation "{{name}}" paused: something it references no longer exists',
    AUTOMATION_PAUSED_AUTHOR:
      'Automation "{{name}}" paused: its author may no longer send notifications. Switch it on to take it over.',
    AUTOMATION_PAUSED_ERROR:
      'Automation "{{name}}" paused: an unexpected error kept it from being sent',
    IMAGE_MODERATION_SENSITIVE:
      'Agent Mod IMAGE #1 detected Sensitive content — check the flagged content',
    IMAGE_MODERATION_VIOLATION:
      'Agent Mod IMAGE #1 detected a Violation — check the flagged content',
    SUPPORT_TICKET_NEW: '{{name}} sent a new support request',
    SUPPORT_TICKET_RECEIVED: "Your support request has been received — we'll get back to you soon",
    SUPPORT_TICKET_IN_PROGRESS: 'Your support request is being looked into',
    SUPPORT_TICKET_RESOLVED: 'Your support request has been resolved',
    ADMIN_MFA_ENROLLED:
      "Two-factor authentication was just set up on your administrator account. If this wasn't you, contact the team immediately.",
    ACCOUNT_PHONE_CHANGED:
      "The phone number linked to your account was changed. If this wasn't you, contact support immediately.",
    ACCOUNT_EMAIL_CHANGED:
      "The email address linked to your account was changed. If this wasn't you, contact support immediately.",
    ACCOUNT_PASSWORD_CHANGED:
      'Your account password was changed. If this wasn\'t you, use "Forgot password", then "Sign out of all my devices" in Settings → Account & security.',
    EMAIL_REVERIFICATION_REQUIRED: 'Reconfirm your email address to keep your account active',
    EMAIL_VERIFICATION_LOCKED:
      'Your account is locked: confirm your email address to reactivate it',
    DEVICE_REVERIFICATION_REQUIRED:
      'Appareil oublié — confirme ton adresse e-mail pour te reconnecter',
    IDENTITY_VERIFICATION_REQUESTED: '{{name}} requested an identity verification',
    IDENTITY_VERIFICATION_REQUESTED_PAGE: '{{name}} requested level {{level}} verification',
    IDENTITY_VERIFICATION_REQUESTED_PROFILE: '{{name}} requested profile verification',
    IDENTITY_VERIFICATION_EVIDENCE_SUBMITTED_PAGE:
      '{{name}} sent their verification evidence — ready to review',
    IDENTITY_VERIFICATION_AUTHORIZED:
      'Your verification request was authorized — you can continue your verification',
    IDENTITY_VERIFICATION_AUTHORIZED_PAGE:
      'Your level {{level}} verification request was authorized — you can continue your verification',
    IDENTITY_VERIFICATION_AUTHORIZED_PROFILE:
      'Your profile verification request was authorized — you can continue your verification',
    IDENTITY_VERIFICATION_APPROVED: 'Your identity verification was approved!',
    IDENTITY_VERIFICATION_APPROVED_PAGE:
      'Level {{level}} verified for your Page. The Verified badge is earned with level {{requiredLevel}}.',
    IDENTITY_VERIFICATION_APPROVED_PAGE_BADGE:
      'Level {{level}} verified — the Verified badge is now active on your Page!',
    IDENTITY_VERIFICATION_APPROVED_PROFILE:
      'Your profile is verified — the Verified badge is now active!',
    IDENTITY_VERIFICATION_REJECTED: 'Your identity verification request was rejected',
    IDENTITY_VERIFICATION_REJECTED_PAGE:
      'Your level {{level}} verification request was rejected — see the reason',
    IDENTITY_VERIFICATION_REJECTED_PROFILE:
      'Your profile verification request was rejected — see the reason',
    IDENTITY_VERIFICATION_REVOKED:
      'One of your identity verifications was revoked — see the reason',
    IDENTITY_VERIFICATION_REVOKED_PAGE:
      'Your level {{level}} verification was revoked by the team — see the reason',
    IDENTITY_VERIFICATION_REVOKED_PROFILE:
      'Your profile verification was revoked by the team — see the reason',
    SCAN_GIFTED: 'You received free scans to use in the Scanner.',
    SCAN_GIFTED_SKIN:
      'Gift: {{count}} free {{quality}} skin analysis(es), to use within {{days}} days in the Scanner.',
    SCAN_GIFTED_PRODUCT:
      'Gift: {{count}} free {{quality}} product check(s), to use within {{days}} days in the Scanner.',
    fallback: '{{name}} — new notification',
  },
};
