const SECRET =
  'authorization|cookie|token(?!izer)|secret|password|passwd|pwd|credential|' +
  '(?:api|app|access|service|subscription|private)[-_ ]?key'
const SECRET_NAME = new RegExp(SECRET, 'i')
/** Limited, since a text of megabytes may repeat the word without an end. */
const REST_OF_NAME = String.raw`(?:[^"'\\\n]{0,200}\\*["']|[\w.%\][-]{0,200})`
const SECRET_MEMBER = new RegExp(
  String.raw`<[\w:.-]*(?:${SECRET})|(?:${SECRET})${REST_OF_NAME}\s*[:=]`,
  'i',
)

/** Whether a header, parameter, member, element or attribute of this name holds a secret. */
export function isSecretName(name: string): boolean {
  return SECRET_NAME.test(name)
}

/** Whether a body of any format, also a broken one, has an element, attribute or member of such a name. */
export function holdsSecretMember(body: string): boolean {
  return SECRET_MEMBER.test(body)
}
