/** What the host tells each page at its start, as arguments of the page's process. */
interface LaunchSwitches {
  readonly 'api-base-url': string
  readonly 'app-base-url': string
  readonly 'build-mode': string
  readonly 'version-manifest-url': string
  readonly arch: string
  readonly language: string
  readonly 'custom-window-controls': boolean
  /** Whether reads of the API pass the host, where a page may cancel them. */
  readonly 'read-relay': boolean
}

export function launchArguments(switches: LaunchSwitches): string[] {
  return Object.entries(switches).map(([name, value]) => `--quorvane-${name}=${value}`)
}

export function launchValue(name: keyof LaunchSwitches): string | undefined {
  const start = `--quorvane-${name}=`
  return process.argv.find((argument) => argument.startsWith(start))?.slice(start.length)
}
