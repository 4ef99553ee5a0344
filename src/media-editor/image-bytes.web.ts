export async function readImageBytes(uri: string): Promise<Uint8Array> {
  const response = await fetch(uri);
  if (!response.ok) throw new Error(`http ${response.status}`);
  return new Uint8Array(await response.arrayBuffer());
}
