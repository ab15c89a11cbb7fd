const UTF16 = new TextDecoder('utf-16be')

/**
 * Replaces words in all names that an uncompressed font gives itself. Its checksums stay those of the old names,
 * until the next program writes the font anew.
 */
export function renameFont(font: Buffer, words: Readonly<Record<string, string>>): Buffer {
  const entry = findTable(font, 'name')
  const table = font.subarray(font.readUInt32BE(entry + 8))
  const count = table.readUInt16BE(2)
  const texts = table.readUInt16BE(4)

  const records = Buffer.from(table.subarray(0, 6 + 12 * count))
  records.writeUInt16BE(records.length, 4)
  const renamed: Buffer[] = []
  let end = 0
  for (let record = 6; record < records.length; record += 12) {
    const start = texts + table.readUInt16BE(record + 10)
    let name = UTF16.decode(table.subarray(start, start + table.readUInt16BE(record + 8)))
    for (const [word, other] of Object.entries(words)) name = name.replaceAll(word, other)
    const text = Buffer.from(name, 'utf16le').swap16()
    records.writeUInt16BE(text.length, record + 8)
    records.writeUInt16BE(end, record + 10)
    renamed.push(text)
    end += text.length
  }

  const result = Buffer.concat([font, records, ...renamed])
  result.writeUInt32BE(font.length, entry + 8)
  result.writeUInt32BE(records.length + end, entry + 12)
  return result
}

function findTable(font: Buffer, tag: string): number {
  for (let entry = 12; entry < 12 + 16 * font.readUInt16BE(4); entry += 16) {
    if (font.toString('latin1', entry, entry + 4) === tag) return entry
  }
  throw new Error(`The font has no table "${tag}"`)
}
