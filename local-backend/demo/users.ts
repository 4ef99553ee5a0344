/** People of the demo data whose log-in is told to whoever starts the app. */
export const DEMO_USERS = [
  { role: 'buyer', email: 'vale@brivola.test', password: 'brivola-demo' },
  { role: 'seller', email: 'mateo@brivola.test', password: 'brivola-demo' },
  { role: 'moderator', email: 'lupita@brivola.test', password: 'brivola-demo' },
] as const;
