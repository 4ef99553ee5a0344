import { fetchInTime } from './time-limit';

const BRINGS_SESSION = /\/auth\/v1\/(token|verify|signup)\b/;

/**
 * The client's way to the network. A token's life counts from its arrival: the client compares its
 * end with this device's clock, which may be hours off.
 */
export const fetchWithOwnClock: typeof fetch = async (address, init) => {
  const response = await fetchInTime(address, init);
  if (!response.ok || !BRINGS_SESSION.test(String(address))) return response;
  const read = response.json.bind(response);
  response.json = async () => {
    const answer = await read();
    return { ...answer, expires_at: Math.round(Date.now() / 1000) + answer.expires_in };
  };
  return response;
};
