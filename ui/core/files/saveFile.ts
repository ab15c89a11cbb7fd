/** Hands the content to the user as a download of that name. */
export function saveFile(name: string, content: Blob): void {
  const address = URL.createObjectURL(content)
  const link = document.createElement('a')
  link.href = address
  link.download = name
  link.hidden = true
  document.body.append(link)
  link.click()
  link.remove()
  // The download begins after the click.
  setTimeout(() => URL.revokeObjectURL(address), 0)
}
