export const SAVED_SEARCH_SELECT = '*, cities(name, state_name)';
