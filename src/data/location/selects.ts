export const CITY_SELECT = 'id, name, state_name, population';
