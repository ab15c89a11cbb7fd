/** Whether the address names this computer or its private network. */
export function isPrivateNetworkUrl(address: string): boolean {
  // The parser has brought every notation of an IP address into its plain form.
  const host = URL.parse(address)?.hostname ?? ''
  if (host === 'localhost' || host.endsWith('.localhost') || host === '[::1]') return true
  if (host.startsWith('[')) {
    const firstGroup = Number.parseInt(host.slice(1), 16)
    return (firstGroup & 0xfe00) === 0xfc00 || (firstGroup & 0xffc0) === 0xfe80
  }
  return /^(127\.\d+|10\.\d+|172\.(1[6-9]|2\d|3[01])|192\.168|169\.254)\.\d+\.\d+$/.test(host)
}
