export const PRESENCE_SELECT = 'user_id, last_seen_at, online_until';
