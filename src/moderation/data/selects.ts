export const BLOCKED_USER_SELECT = `blocked_id, created_at,
  profiles!blocked_users_blocked_id_fkey(username, display_name, avatar_url)`;
