interface Named {
  readonly displayName: string
  readonly username: string
}

export function findMembers<Member extends Named>(members: readonly Member[], query: string) {
  const wanted = query.trim().toLowerCase()
  return members.filter(({ displayName, username }) =>
    `${displayName} ${username}`.toLowerCase().includes(wanted),
  )
}
